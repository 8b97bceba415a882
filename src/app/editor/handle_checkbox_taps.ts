import type Quill from 'quill/core'

/**
 * Toggles a to-do item when its checkbox is tapped. The checkbox is drawn in the line's padding and is no element, so that
 * nothing lies between the cursor and the text.
 */
export function handleCheckboxTaps(quill: Quill): void {
  const lineOfCheckbox = ({ target, clientX }: MouseEvent) => {
    const line = (target as Element).closest<HTMLElement>('[data-list$=checked]')
    if (!line) return undefined
    const { left, right } = line.getBoundingClientRect()
    const { direction, paddingInlineStart } = getComputedStyle(line)
    const distance = direction === 'rtl' ? right - clientX : clientX - left
    return distance < Number.parseFloat(paddingInlineStart) ? line : undefined
  }
  quill.root.addEventListener('mousedown', (event) => {
    if (lineOfCheckbox(event)) event.preventDefault()
  })
  quill.root.addEventListener('click', (event) => {
    const line = lineOfCheckbox(event)
    const blot = line && quill.scroll.find(line)
    if (!blot) return
    // Removes the selection, because it would move the focus back to the editor and open the keyboard.
    if (!quill.hasFocus()) getSelection()?.removeAllRanges()
    const list = line.dataset.list === 'checked' ? 'unchecked' : 'checked'
    quill.formatLine(quill.getIndex(blot), 1, { list }, 'user')
  })
}
