import type Quill from 'quill/core'

/** Tab indents, so that whoever has only keys could never come from the text to the tools: after Escape it leads on. */
export function tabLeavesAfterEscape({ root }: Quill): void {
  let leaves = false
  const take = (event: KeyboardEvent) => {
    if (event.key === 'Shift') return
    if (event.key === 'Tab' && leaves) event.stopImmediatePropagation()
    leaves = event.key === 'Escape'
  }
  // Before the editor's own keys.
  root.addEventListener('keydown', take, { capture: true })
}
