import Delta, { type Op } from 'quill-delta'
import { betweenWords } from './between_words.ts'
import { changeByWords } from './change_by_words.ts'
import { EditorBody } from './editor_body.ts'
import { PlainBody } from './plain_body.ts'

/** What has become of a body elsewhere, as a change to the document that has been made of it here. */
export function changeElsewhere(known: string, here: Delta, elsewhere: string): Delta {
  const document = EditorBody.open(known)
  const own = changeByWords(document, here)
  const other = changeByWords(document, EditorBody.open(elsewhere))
  const change = own.transform(other, true)
  return change.compose(betweenWords(here.compose(change), other.transform(own, false), change))
}

/** A text that was written on in two places: nobody loses a word. */
export function mergeBodies(known: string, here: string, elsewhere: string): string {
  if (elsewhere === known || elsewhere === here) return here
  if (here === known) return elsewhere
  const document = EditorBody.open(here)
  return EditorBody.store(document.compose(changeElsewhere(known, document, elsewhere)))
}

/** What stands in both of two bodies, with those pieces of the first that are no longer than `short`. */
export function commonOf(one: string, other: string, short = 0): string {
  const document = EditorBody.open(one)
  const { ops } = changeByWords(document, EditorBody.open(other))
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
