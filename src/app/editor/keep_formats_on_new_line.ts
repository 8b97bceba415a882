import type Quill from 'quill/core'
import { cursorOf } from './cursor.ts'
import type { EditorSelection } from './editor_selection.ts'

/** Not a link: that ends with its words. */
const looks = ['bold', 'italic', 'underline', 'strike', 'color', 'background', 'size']

/** Whoever writes in large or red letters goes on in them on the next line. */
export function keepFormatsOnNewLine(quill: Quill, selected: EditorSelection): void {
  quill.keyboard.bindings.Enter?.unshift({
    key: 'Enter',
    collapsed: true,
    handler(_: unknown, { format }: { format: Readonly<Record<string, unknown>> }) {
      // When the line is there.
      queueMicrotask(() => {
        const [line] = quill.getLine(cursorOf(quill).index)
        if (line?.length() !== 1 || quill.composition.isComposing) return
        for (const name of looks) if (format[name]) void selected.format(name, format[name])
      })
      return true
    },
  })
}
