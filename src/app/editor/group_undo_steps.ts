import type Quill from 'quill/core'

/**
 * Text typed within a second is undone together. A paste or a replaced selection is an undo step of its own, so that undoing it
 * keeps what was typed just before.
 */
export function groupUndoSteps(quill: Quill): void {
  const beginStep = ({ type }: Event) => {
    if (type === 'paste' || getSelection()?.isCollapsed === false) quill.history.cutoff()
  }
  for (const type of ['keydown', 'beforeinput', 'cut', 'paste', 'compositionstart'])
    quill.root.addEventListener(type, beginStep, true)

  // When a change has no effect, or deletes what was just typed, Quill creates no step, but still adds the next change to the
  // last one. Undoing that change would also remove older text.
  const steps = new WeakSet<object>()
  quill.on('text-change', () => {
    const step = quill.history.stack.undo.at(-1)
    if (!step) return
    if (steps.has(step)) quill.history.cutoff()
    steps.add(step)
  })

  // When a composition replaces selected text, Quill deletes the selection at the first letter and gets the new text only at
  // the end. Both must become one undo step.
  let replacesSelection = false
  const checkSelection = () => {
    replacesSelection = getSelection()?.isCollapsed === false
  }
  quill.root.addEventListener('compositionstart', checkSelection, true)
  quill.emitter.on('composition-before-end', () => {
    if (replacesSelection) quill.history.lastRecorded = Number.POSITIVE_INFINITY
  })
  quill.emitter.on('composition-end', () => {
    if (replacesSelection) quill.history.cutoff()
  })
}
