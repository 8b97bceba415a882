import diff from 'fast-diff'
import Delta from 'quill-delta'

const splitter = new Intl.Segmenter(undefined, { granularity: 'word' })

/** Matches spaces, line breaks and Chinese punctuation, which end a word in every language. */
const wordEnds = /( +|[\n、。，！？；：])/

/**
 * Matches a single word, a run of spaces, or a line break. Such text isn't passed to `Intl.Segmenter`, which would find nothing
 * to split in it but is slow for long texts.
 */
const singleWord = /^(?:[\p{Script=Latin}\p{Script=Cyrillic}\p{Nd}]+| +|\n)$/u

/**
 * Maximum number of different words that can be compared. Each is encoded as one character, and character codes from 0xd800 on
 * are only valid in pairs.
 */
const maxWords = 0xd800

interface Word {
  readonly text: string
  readonly length: number
}

/**
 * Returns the change that turns one document into another. It replaces whole words, not letters: if "cat" becomes "coat" on one
 * device and "cart" on another, a merge by letters would give "coart".
 */
export function wordDiff(from: Delta, to: Delta): Delta {
  const [before, after] = [wordsOf(from), wordsOf(to)]
  const codes = new Map<string, string>()
  const [oldCodes, newCodes] = [encodeWords(before, codes), encodeWords(after, codes)]
  if (codes.size > maxWords) return from.diff(to)

  const change = new Delta()
  const push = ({ ops }: Delta) => ops.reduce((delta, op) => delta.push(op), change)
  let [oldWord, newWord, oldPosition, newPosition] = [0, 0, 0, 0]
  const steps = diffCodes(oldCodes, newCodes, separatorsIn(codes))
  for (const [index, [kind, { length: count }]] of steps.entries()) {
    const left = kind === diff.INSERT ? [] : before.slice(oldWord, oldWord + count)
    const right = kind === diff.DELETE ? [] : after.slice(newWord, newWord + count)
    const [oldLength, newLength] = [lengthOf(left), lengthOf(right)]
    const added = to.slice(newPosition, newPosition + newLength)
    // If the words on both sides of a space have changed, the space is replaced too.
    const isBetween = index > 0 && index < steps.length - 1
    const isUnchanged =
      kind === diff.EQUAL && !(isBetween && left.every(({ text }) => /^[^\S\n]+$/.test(text)))
    if (isUnchanged) {
      const formats = from.slice(oldPosition, oldPosition + oldLength).diff(added)
      push(formats).retain(oldLength - formats.length())
    } else push(added).delete(oldLength)
    oldWord += left.length
    newWord += right.length
    oldPosition += oldLength
    newPosition += newLength
  }
  return change.chop()
}

/** Splits a document into words. An embed counts as one word, which only equals an embed with the same content. */
function wordsOf(document: Delta): readonly Word[] {
  const words: Word[] = []
  let text = ''
  const split = () => {
    for (const part of text.split(wordEnds)) {
      const found = singleWord.test(part)
        ? [part]
        : Array.from(splitter.segment(part), ({ segment }) => segment)
      for (const word of found) words.push({ text: word, length: word.length })
    }
    text = ''
  }
  for (const { insert } of document.ops) {
    if (typeof insert === 'string') text += insert
    else {
      split()
      words.push({ text: JSON.stringify(insert), length: 1 })
    }
  }
  split()
  return words
}

const encodeWords = (words: readonly Word[], codes: Map<string, string>) =>
  words
    .map(({ text }) => {
      const code = codes.get(text) ?? String.fromCharCode(codes.size)
      codes.set(text, code)
      return code
    })
    .join('')

const separatorsIn = (codes: ReadonlyMap<string, string>): ReadonlySet<string> =>
  new Set([...codes].flatMap(([text, code]) => (/^[\s\p{P}]*$/u.test(text) ? code : [])))

/**
 * Compares two texts by their words first, and then by the spaces and punctuation in between. If both counted the same,
 * unchanged words could be taken for new ones. They would then come back after another device has deleted them.
 */
function diffCodes(
  oldCodes: string,
  newCodes: string,
  separators: ReadonlySet<string>,
): readonly diff.Diff[] {
  const steps: diff.Diff[] = []
  const push = (found: readonly diff.Diff[]) => {
    for (const [kind, codes] of found) {
      const last = steps.at(-1)
      if (last?.[0] === kind) last[1] += codes
      else steps.push([kind, codes])
    }
  }
  const wordPositions = (text: string) =>
    Array.from(text, (_, oldIndex) => oldIndex).filter((oldIndex) => !separators.has(text.charAt(oldIndex)))
  const [oldPlaces, newPlaces] = [wordPositions(oldCodes), wordPositions(newCodes)]
  const wordsAt = (text: string, oldIndex: readonly number[]) => oldIndex.map((place) => text[place]).join('')
  let [oldRead, newRead, oldIndex, newIndex] = [0, 0, 0, 0]
  for (const [kind, { length }] of diff(wordsAt(oldCodes, oldPlaces), wordsAt(newCodes, newPlaces))) {
    for (let count = 0; kind === diff.EQUAL && count < length; count++) {
      const [place, other] = [oldPlaces[oldIndex + count] ?? 0, newPlaces[newIndex + count] ?? 0]
      push(diff(oldCodes.slice(oldRead, place), newCodes.slice(newRead, other)))
      push([[diff.EQUAL, oldCodes.charAt(place)]])
      oldRead = place + 1
      newRead = other + 1
    }
    if (kind !== diff.INSERT) oldIndex += length
    if (kind !== diff.DELETE) newIndex += length
  }
  push(diff(oldCodes.slice(oldRead), newCodes.slice(newRead)))
  return steps
}

const lengthOf = (words: readonly Word[]) => words.reduce((sum, { length }) => sum + length, 0)
