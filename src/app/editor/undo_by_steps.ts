import type Quill from 'quill/core'

/**
 * What is written within a second is undone at once. A paste, and whatever replaces selected words, is a step of its
 * own: who takes that back keeps what they wrote just before.
 */
export function undoBySteps(quill: Quill): void {
  const begin = ({ type }: Event) => {
    if (type === 'paste' || getSelection()?.isCollapsed === false) quill.history.cutoff()
  }
  for (const type of ['keydown', 'beforeinput', 'cut', 'paste'])
    quill.root.addEventListener(type, begin, true)
}
