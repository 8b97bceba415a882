import diff from 'fast-diff'
import Delta from 'quill-delta'

const splitter = new Intl.Segmenter(undefined, { granularity: 'word' })

/** Characters that end a word in every language. */
const ends = /( +|[\n、。，！？；：])/

/**
 * A single word, or spaces, or a line break. `Intl.Segmenter` would find nothing to split in it, but would take most of the
 * time for a long text.
 */
const plain = /^(?:[\p{Script=Latin}\p{Script=Cyrillic}\p{Nd}]+| +|\n)$/u

/** Maximum number of different words. Each is encoded as one character, and from 0xd800 on characters only count in pairs. */
const mostWords = 0xd800

interface Word {
  readonly text: string
  readonly length: number
}

/**
 * Returns the change that makes one document of another, in whole words. If "cat" becomes "coat" on one device and "cart" on
 * another, a merge by letters would give "coart".
 */
export function wordDiff(from: Delta, to: Delta): Delta {
  const [before, after] = [wordsOf(from), wordsOf(to)]
  const signs = new Map<string, string>()
  const [old, fresh] = [signsOf(before, signs), signsOf(after, signs)]
  if (signs.size > mostWords) return from.diff(to)

  const change = new Delta()
  const push = ({ ops }: Delta) => ops.reduce((delta, op) => delta.push(op), change)
  let [read, written, at, next] = [0, 0, 0, 0]
  const steps = stepsBetween(old, fresh, gapsAmong(signs))
  for (const [index, [kind, { length: count }]] of steps.entries()) {
    const left = kind === diff.INSERT ? [] : before.slice(read, read + count)
    const right = kind === diff.DELETE ? [] : after.slice(written, written + count)
    const [taken, given] = [lengthOf(left), lengthOf(right)]
    const added = to.slice(next, next + given)
    // If the words on both sides of a space have changed, the space counts as changed too.
    const isBetween = index > 0 && index < steps.length - 1
    const isStill = kind === diff.EQUAL && !(isBetween && left.every(({ text }) => /^[^\S\n]+$/.test(text)))
    if (isStill) {
      const formats = from.slice(at, at + taken).diff(added)
      push(formats).retain(taken - formats.length())
    } else push(added).delete(taken)
    read += left.length
    written += right.length
    at += taken
    next += given
  }
  return change.chop()
}

/** An embed counts as one word. It only equals an embed with the same content. */
function wordsOf(document: Delta): readonly Word[] {
  const words: Word[] = []
  let text = ''
  const split = () => {
    for (const part of text.split(ends)) {
      const found = plain.test(part) ? [part] : Array.from(splitter.segment(part), ({ segment }) => segment)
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

const signsOf = (words: readonly Word[], signs: Map<string, string>) =>
  words
    .map(({ text }) => {
      const sign = signs.get(text) ?? String.fromCharCode(signs.size)
      signs.set(text, sign)
      return sign
    })
    .join('')

const gapsAmong = (signs: ReadonlyMap<string, string>): ReadonlySet<string> =>
  new Set([...signs].flatMap(([text, sign]) => (/^[\s\p{P}]*$/u.test(text) ? sign : [])))

/**
 * Compares the words first, then the spaces and punctuation between them. If those counted as much as words, words that haven't
 * changed would seem to be new, and would come back after another device has deleted them.
 */
function stepsBetween(old: string, fresh: string, gaps: ReadonlySet<string>): readonly diff.Diff[] {
  const steps: diff.Diff[] = []
  const push = (found: readonly diff.Diff[]) => {
    for (const [kind, signs] of found) {
      const last = steps.at(-1)
      if (last?.[0] === kind) last[1] += signs
      else steps.push([kind, signs])
    }
  }
  const placesIn = (text: string) =>
    Array.from(text, (_, at) => at).filter((at) => !gaps.has(text.charAt(at)))
  const [places, others] = [placesIn(old), placesIn(fresh)]
  const wordsAt = (text: string, at: readonly number[]) => at.map((place) => text[place]).join('')
  let [read, written, at, next] = [0, 0, 0, 0]
  for (const [kind, { length }] of diff(wordsAt(old, places), wordsAt(fresh, others))) {
    for (let count = 0; kind === diff.EQUAL && count < length; count++) {
      const [place, other] = [places[at + count] ?? 0, others[next + count] ?? 0]
      push(diff(old.slice(read, place), fresh.slice(written, other)))
      push([[diff.EQUAL, old.charAt(place)]])
      read = place + 1
      written = other + 1
    }
    if (kind !== diff.INSERT) at += length
    if (kind !== diff.DELETE) next += length
  }
  push(diff(old.slice(read), fresh.slice(written)))
  return steps
}

const lengthOf = (words: readonly Word[]) => words.reduce((sum, { length }) => sum + length, 0)
