import type Quill from 'quill/core'

/**
 * Text typed within a second is undone together. A paste or a replaced selection is an undo step of its own, so that undoing it
 * keeps what was typed just before.
 */
export function groupUndoSteps(quill: Quill): void {
  const begin = ({ type }: Event) => {
    if (type === 'paste' || getSelection()?.isCollapsed === false) quill.history.cutoff()
  }
  for (const type of ['keydown', 'beforeinput', 'cut', 'paste', 'compositionstart'])
    quill.root.addEventListener(type, begin, true)

  // When a composition replaces selected text, Quill deletes the selection at the first letter and gets the new text only at
  // the end. Both must become one undo step.
  let isOverWords = false
  const note = () => {
    isOverWords = getSelection()?.isCollapsed === false
  }
  quill.root.addEventListener('compositionstart', note, true)
  quill.emitter.on('composition-before-end', () => {
    if (isOverWords) quill.history.lastRecorded = Number.POSITIVE_INFINITY
  })
  quill.emitter.on('composition-end', () => {
    if (isOverWords) quill.history.cutoff()
  })
}
