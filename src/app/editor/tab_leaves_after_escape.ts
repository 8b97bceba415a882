import type Quill from 'quill/core'

/**
 * Tab indents text, so keyboard users couldn't leave the editor with it. After Escape, Tab moves the focus to the next element.
 */
export function tabLeavesAfterEscape({ root }: Quill): void {
  let isAfterEscape = false
  const onKeyDown = (event: KeyboardEvent) => {
    if (event.key === 'Shift') return
    if (event.key === 'Tab' && isAfterEscape) event.stopImmediatePropagation()
    isAfterEscape = event.key === 'Escape'
  }
  // This key handler must run before Quill's own ones.
  root.addEventListener('keydown', onKeyDown, { capture: true })
}
