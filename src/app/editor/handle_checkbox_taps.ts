import type Quill from 'quill/core'

/** The box of a to-do line stands in the padding before its words, so that there is nothing between the cursor and the words. */
export function handleCheckboxTaps(quill: Quill): void {
  const lineAt = ({ target, clientX }: MouseEvent) => {
    const line = (target as Element).closest<HTMLElement>('[data-list$=checked]')
    if (!line) return undefined
    const { left, right } = line.getBoundingClientRect()
    const { direction, paddingInlineStart } = getComputedStyle(line)
    const way = direction === 'rtl' ? right - clientX : clientX - left
    return way < Number.parseFloat(paddingInlineStart) ? line : undefined
  }
  quill.root.addEventListener('mousedown', (event) => {
    if (lineAt(event)) event.preventDefault()
  })
  quill.root.addEventListener('click', (event) => {
    const line = lineAt(event)
    const blot = line && quill.scroll.find(line)
    if (!blot) return
    // A selection that is left in the text would take the focus back, and the keyboard would come up.
    if (!quill.hasFocus()) getSelection()?.removeAllRanges()
    const list = line.dataset.list === 'checked' ? 'unchecked' : 'checked'
    quill.formatLine(quill.getIndex(blot), 1, { list }, 'user')
  })
}
