import Delta from 'quill-delta'
import { bodyFromPlainText, plainTextFromBody } from '#common/body/body_from_plain_text.ts'
import { EditorBodyCodec } from '#common/body/editor_body_codec.ts'
import { wordDiff } from '#common/body/word_diff.ts'
import { separateMergedWords } from './separate_merged_words.ts'

/**
 * Returns what another device has changed in a text, from `base` to `remote`, as a change that can be applied to `local`. Both
 * `local` and `remote` were made from `base`.
 */
export function transformRemoteChange(base: string, local: Delta, remote: string): Delta {
  const document = EditorBodyCodec.decode(base)
  const localChange = wordDiff(document, local)
  const remoteChange = wordDiff(document, EditorBodyCodec.decode(remote))
  const change = localChange.transform(remoteChange, true)
  return change.compose(
    separateMergedWords(local.compose(change), remoteChange.transform(localChange, false), change),
  )
}

/** Merges two versions of an entry's body that were both made from `base`. Text that either version has added is kept. */
export function mergeBodies(base: string, local: string, remote: string): string {
  if (remote === base || remote === local) return local
  if (local === base) return remote
  const document = EditorBodyCodec.decode(local)
  return EditorBodyCodec.encode(document.compose(transformRemoteChange(base, document, remote)))
}

/**
 * Returns the text that both bodies contain. Text that only `one` contains is removed, except pieces of at most `maxKeptLength`
 * characters.
 */
export function commonText(one: string, other: string, maxKeptLength: number): string {
  const { document, isRemoved } = compareBodies(one, other, maxKeptLength)
  return EditorBodyCodec.encode(withoutCharacters(document, isRemoved))
}

/**
 * Returns a base for merging two bodies whose last common version is unknown. It consists of the lines that both bodies
 * contain, at least in large part. Lines that only share a few words are left out: with them, the merge would mix different
 * lines word by word.
 */
export function findMergeBase(one: string, other: string): string {
  const { document, isRemoved } = compareBodies(one, other, 0)
  let start = 0
  document.eachLine((line) => {
    const end = start + line.length()
    const removedCount = isRemoved.subarray(start, end).reduce((sum, value) => sum + value, 0)
    if (removedCount > line.length() / 2) isRemoved.fill(1, start, end + 1)
    start = end + 1
  })
  return EditorBodyCodec.encode(withoutCharacters(document, isRemoved))
}

/**
 * Compares two bodies. Returns the document of `one` with the formats that `other` has for the same text, and `isRemoved`,
 * which is 1 for each character that `other` lacks. Missing pieces of at most `maxKeptLength` characters don't count.
 */
function compareBodies(one: string, other: string, maxKeptLength: number) {
  const document = EditorBodyCodec.decode(one)
  const isRemoved = new Uint8Array(document.length())
  const formats = new Delta()
  let position = 0
  for (const op of wordDiff(document, EditorBodyCodec.decode(other)).ops) {
    if (op.insert !== undefined) continue
    const length = op.delete ?? Number(op.retain)
    if (op.delete !== undefined && length > maxKeptLength) isRemoved.fill(1, position, position + length)
    formats.push(op.delete === undefined ? op : { retain: length })
    position += length
  }
  return { document: document.compose(formats), isRemoved }
}

function withoutCharacters(document: Delta, isRemoved: Uint8Array): Delta {
  const change = new Delta()
  for (const value of isRemoved) change.push(value === 1 ? { delete: 1 } : { retain: 1 })
  return document.compose(change)
}

/**
 * Merges two versions of a text without formats that were both made from `base`, as `mergeBodies` does for formatted bodies.
 */
export function mergePlainTexts(...texts: readonly [base: string, local: string, remote: string]): string {
  const [base = '', local = '', remote = ''] = texts.map(bodyFromPlainText)
  return plainTextFromBody(mergeBodies(base, local, remote))
}
