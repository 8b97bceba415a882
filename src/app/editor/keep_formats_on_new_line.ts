import type Quill from 'quill/core'
import { cursorOf } from './cursor.ts'
import type { SelectionFormatter } from './selection_formatter.ts'

/** Text formats that continue on the next line. Links don't. */
const continuedFormats = ['bold', 'italic', 'underline', 'strike', 'color', 'background', 'size']

/** After Enter, bold, colour, size and similar formats of the text continue on the new line. */
export function keepFormatsOnNewLine(quill: Quill, selected: SelectionFormatter): void {
  quill.keyboard.bindings.Enter?.unshift({
    key: 'Enter',
    collapsed: true,
    handler(_: unknown, { format }: { format: Readonly<Record<string, unknown>> }) {
      // Waits until Quill has inserted the line.
      queueMicrotask(() => {
        const [line] = quill.getLine(cursorOf(quill).index)
        if (line?.length() !== 1 || quill.composition.isComposing) return
        for (const name of continuedFormats) if (format[name]) void selected.format(name, format[name])
      })
      return true
    },
  })
}
