import Delta, { type Op } from 'quill-delta'
import { EditorBody } from './editor_body.ts'
import { PlainBody } from './plain_body.ts'
import { separateMergedWords } from './separate_merged_words.ts'
import { wordDiff } from './word_diff.ts'

/**
 * Returns what changed between `known` and `elsewhere`, as a change that applies to `here`. `known` is the version that both
 * come from.
 */
export function changeElsewhere(known: string, here: Delta, elsewhere: string): Delta {
  const document = EditorBody.open(known)
  const own = wordDiff(document, here)
  const other = wordDiff(document, EditorBody.open(elsewhere))
  const change = own.transform(other, true)
  return change.compose(separateMergedWords(here.compose(change), other.transform(own, false), change))
}

/** Merges two versions of a body that both come from `known`. Text that either side has added is kept. */
export function mergeBodies(known: string, here: string, elsewhere: string): string {
  if (elsewhere === known || elsewhere === here) return here
  if (here === known) return elsewhere
  const document = EditorBody.open(here)
  return EditorBody.store(document.compose(changeElsewhere(known, document, elsewhere)))
}

/**
 * Returns the text that both bodies contain. Parts that only `one` contains are kept if they have at most `short` characters.
 */
export function commonText(one: string, other: string, short = 0): string {
  const document = EditorBody.open(one)
  const { ops } = wordDiff(document, EditorBody.open(other))
  const changes = ops.filter(({ insert }) => insert === undefined)
  const isShort = ({ delete: length = 0 }: Op) => length > 0 && length <= short
  return EditorBody.store(
    document.compose(new Delta(changes.map((op) => (isShort(op) ? { retain: op.delete } : op)))),
  )
}

/** Merges texts without formats, as `mergeBodies` does with bodies. */
export function mergeTexts(...texts: readonly [known: string, here: string, elsewhere: string]): string {
  const [known = '', here = '', elsewhere = ''] = texts.map(PlainBody.of)
  return PlainBody.textOf(mergeBodies(known, here, elsewhere))
}
