import type Quill from 'quill/core'

/** Backspace before the first letter of a heading or a quote makes a plain line of it, as it does with a list. */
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
