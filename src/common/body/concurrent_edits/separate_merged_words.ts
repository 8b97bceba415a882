import Delta, { Op } from 'quill-delta'
import { mergeMediaGroups } from './merge_media_groups.ts'

/** A range of the merged text that only one of the two devices has inserted. */
interface InsertedRange {
  readonly from: number
  readonly to: number
}

/**
 * Corrects a merged text where two devices have inserted something at the same position. Different insertions are separated by
 * a space, or by a line break if each device wrote a line. Text that both devices inserted is kept once. `localChange` and
 * `remoteChange` are the changes that inserted the text of each device. Returns the change to apply to `merged`.
 */
export function separateMergedWords(merged: Delta, localChange: Delta, remoteChange: Delta): Delta {
  const sides = [localChange, remoteChange]
  const ranges = sides.flatMap(insertedRanges).sort((a, b) => a.from - b.from)
  const change = new Delta()
  const text = textOf(merged)
  let position = 0
  const changedPositions = [
    ...ranges.flatMap(({ from, to }) => [from, to]),
    ...sides.flatMap(deletedPositions),
  ]
  changedPositions.sort((a, b) => a - b)
  let checked = 0
  /**
   * Inserts a space between words before position `end` that touch because one device has added a word and the other has
   * deleted the space beside it.
   */
  const separateWordsUntil = (end: number) => {
    for (; checked < changedPositions.length; checked++) {
      const at = changedPositions[checked] ?? end
      if (at >= end) return
      if (at <= position || !adjacentLetters.test(text.slice(at - 1, at + 1))) continue
      change.retain(at - position).insert(' ')
      position = at
    }
  }
  for (const [index, second] of ranges.entries()) {
    const first = ranges[index - 1]
    if (first?.to !== second.from) continue
    separateWordsUntil(second.from)
    const [left, right] = [merged.slice(first.from, first.to), merged.slice(second.from, second.to)]
    const group = position < first.to && mergeMediaGroups(left.ops.at(-1), right.ops[0])
    if (group) {
      group.ops.reduce((joined, op) => joined.push(op), change.retain(first.to - 1 - position)).delete(2)
      position = second.from + 1
      continue
    }
    if (position <= first.from && continuesText(right, left)) {
      change.retain(first.from - position).delete(left.length())
      position = second.from
      continue
    }
    change.retain(second.from - position)
    position = second.from
    if (continuesText(left, right)) {
      change.delete(right.length())
      position = second.to
    } else if (needsSeparator(left, right)) change.push(separatorBetween(merged, first, second))
  }
  separateWordsUntil(text.length)
  return change.chop()
}

function insertedRanges(side: Delta): readonly InsertedRange[] {
  const ranges: InsertedRange[] = []
  let at = 0
  for (const { insert, retain } of side.ops) {
    const to = at + (typeof insert === 'string' ? insert.length : insert ? 1 : Number(retain ?? 0))
    const last = ranges.at(-1)
    if (insert && last?.to === at) ranges.splice(-1, 1, { ...last, to })
    else if (insert) ranges.push({ from: at, to })
    at = to
  }
  return ranges
}

/** Returns the positions in the merged text at which a device has deleted something. */
function deletedPositions(side: Delta): readonly number[] {
  let at = 0
  return side.ops.flatMap((op) => {
    if (op.delete) return at
    at += Op.length(op)
    return []
  })
}

/**
 * Whether `text` begins with the whole text `from`. It is longer when one device has continued a text that the other device has
 * from its backup.
 */
function continuesText(text: Delta, from: Delta): boolean {
  if (JSON.stringify(text.ops) === JSON.stringify(from.ops)) return true
  if (from.ops.some(({ insert, attributes }) => typeof insert !== 'string' || attributes)) return false
  const [fullText, begin] = [textOf(text), textOf(from).trimEnd()]
  return (
    begin !== '' &&
    fullText.startsWith(begin) &&
    !adjacentLetters.test(fullText.slice(begin.length - 1, begin.length + 1))
  )
}

function needsSeparator(left: Delta, right: Delta): boolean {
  const [end, begin] = [left.ops.at(-1)?.insert, right.ops[0]?.insert]
  const isApart = typeof end === 'string' && /[\s、。，！？；：]$/.test(end)
  return !isApart && !(typeof begin === 'string' && /^[\s\p{Pe}.,;:!?、。，！？；：]/u.test(begin))
}

/** Matches two letters or digits side by side, in scripts that separate words by spaces. */
const adjacentLetters = /^[\p{Script=Latin}\p{Script=Cyrillic}\p{Nd}]{2}$/u

/**
 * Returns the text of a document, with one character in place of each embed, so that positions in the text are also valid in
 * the document.
 */
const textOf = (document: Delta) =>
  document.ops.map(({ insert }) => (typeof insert === 'string' ? insert : '\ufffc')).join('')

function separatorBetween(merged: Delta, first: InsertedRange, second: InsertedRange): Op {
  const left = textOf(merged.slice(Math.max(0, first.from - 1), first.to))
  const right = textOf(merged.slice(second.from, second.to + 1))
  const isLine = (first.from === 0 || left.includes('\n')) && right.includes('\n')
  if (!isLine && !left.endsWith('\ufffc') && !right.startsWith('\ufffc')) return { insert: ' ' }
  const end = merged
    .slice(second.from)
    .ops.find(({ insert }) => typeof insert === 'string' && /\n/.test(insert))
  return end?.attributes && end.insert === '\n'
    ? { insert: '\n', attributes: end.attributes }
    : { insert: '\n' }
}
