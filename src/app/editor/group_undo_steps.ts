import type Quill from 'quill/core'

/**
 * What is written within a second is undone at once. A paste, and whatever replaces selected words, is a step of its
 * own: who takes that back keeps what they wrote just before.
 */
export function groupUndoSteps(quill: Quill): void {
  const begin = ({ type }: Event) => {
    if (type === 'paste' || getSelection()?.isCollapsed === false) quill.history.cutoff()
  }
  for (const type of ['keydown', 'beforeinput', 'cut', 'paste', 'compositionstart'])
    quill.root.addEventListener(type, begin, true)

  // The editor takes selected words away when the first letter is composed over them, and hears of the new ones at the end.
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
