import Delta, { type Op } from 'quill-delta'
import { EditorBody } from './editor_body.ts'
import { PlainBody } from './plain_body.ts'
import { separateMergedWords } from './separate_merged_words.ts'
import { wordDiff } from './word_diff.ts'

/** What has become of a body elsewhere, as a change to the document that has been made of it here. */
export function changeElsewhere(known: string, here: Delta, elsewhere: string): Delta {
  const document = EditorBody.open(known)
  const own = wordDiff(document, here)
  const other = wordDiff(document, EditorBody.open(elsewhere))
  const change = own.transform(other, true)
  return change.compose(separateMergedWords(here.compose(change), other.transform(own, false), change))
}

/** A text that was written on in two places: nobody loses a word. */
export function mergeBodies(known: string, here: string, elsewhere: string): string {
  if (elsewhere === known || elsewhere === here) return here
  if (here === known) return elsewhere
  const document = EditorBody.open(here)
  return EditorBody.store(document.compose(changeElsewhere(known, document, elsewhere)))
}

/** What stands in both of two bodies, with those pieces of the first that are no longer than `short`. */
export function commonText(one: string, other: string, short = 0): string {
  const document = EditorBody.open(one)
  const { ops } = wordDiff(document, EditorBody.open(other))
  const changes = ops.filter(({ insert }) => insert === undefined)
  const isShort = ({ delete: length = 0 }: Op) => length > 0 && length <= short
  return EditorBody.store(
    document.compose(new Delta(changes.map((op) => (isShort(op) ? { retain: op.delete } : op)))),
  )
}

/** The same for texts without formats. */
export function mergeTexts(...texts: readonly [known: string, here: string, elsewhere: string]): string {
  const [known = '', here = '', elsewhere = ''] = texts.map(PlainBody.of)
  return PlainBody.textOf(mergeBodies(known, here, elsewhere))
}
