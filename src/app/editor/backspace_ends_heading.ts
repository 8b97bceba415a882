import type Quill from 'quill/core'

/** Backspace at the start of a heading or a quote turns it into a plain line, as Quill does for lists. */
export function backspaceEndsHeading(quill: Quill): void {
  quill.keyboard.bindings.Backspace?.unshift({
    key: 'Backspace',
    collapsed: true,
    offset: 0,
    format: ['header', 'blockquote'],
    handler({ index }: { index: number }) {
      quill.formatLine(index, 1, { header: null, blockquote: null }, 'user')
    },
  })
}
