import Delta, { type Op } from 'quill-delta'
import { EditorBody } from './editor_body.ts'
import { PlainTextBody } from './plain_text_body.ts'
import { separateMergedWords } from './separate_merged_words.ts'
import { wordDiff } from './word_diff.ts'

/**
 * Returns what changed between `base` and `createRemote`, as a change that applies to `local`. Both have been made from `base`.
 */
export function transformRemoteChange(base: string, local: Delta, remote: string): Delta {
  const document = EditorBody.open(base)
  const localChange = wordDiff(document, local)
  const remoteChange = wordDiff(document, EditorBody.open(remote))
  const change = localChange.transform(remoteChange, true)
  return change.compose(
    separateMergedWords(local.compose(change), remoteChange.transform(localChange, false), change),
  )
}

/** Merges two versions of a body that have been made from `base`. Text that either side has added is kept. */
export function mergeBodies(base: string, local: string, remote: string): string {
  if (remote === base || remote === local) return local
  if (local === base) return remote
  const document = EditorBody.open(local)
  return EditorBody.store(document.compose(transformRemoteChange(base, document, remote)))
}

/**
 * Returns the text that both bodies contain. Parts that only `one` contains are kept if they have at most `maxKeptLength`
 * characters.
 */
export function commonText(one: string, other: string, maxKeptLength = 0): string {
  const document = EditorBody.open(one)
  const { ops } = wordDiff(document, EditorBody.open(other))
  const changes = ops.filter(({ insert }) => insert === undefined)
  const isShort = ({ delete: length = 0 }: Op) => length > 0 && length <= maxKeptLength
  return EditorBody.store(
    document.compose(new Delta(changes.map((op) => (isShort(op) ? { retain: op.delete } : op)))),
  )
}

/** Merges texts without formats, as `mergeBodies` does with bodies. */
export function mergePlainTexts(...texts: readonly [base: string, local: string, remote: string]): string {
  const [base = '', local = '', remote = ''] = texts.map(PlainTextBody.of)
  return PlainTextBody.textOf(mergeBodies(base, local, remote))
}
