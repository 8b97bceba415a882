import type Delta from 'quill-delta'
import { EditorBody } from './editor_body.ts'

/** What has become of a body elsewhere, as a change to the document that has been made of it here. */
export function changeElsewhere(known: string, here: Delta, elsewhere: string): Delta {
  const document = EditorBody.open(known)
  return document.diff(here).transform(document.diff(EditorBody.open(elsewhere)), true)
}

/** A text that was written on in two places: nobody loses a word. */
export function mergeBodies(known: string, here: string, elsewhere: string): string {
  if (elsewhere === known || elsewhere === here) return here
  if (here === known) return elsewhere
  const document = EditorBody.open(here)
  return EditorBody.store(document.compose(changeElsewhere(known, document, elsewhere)))
}
