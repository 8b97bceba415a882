import { signal } from '@preact/signals-core'
import type Quill from 'quill/core'
import { Delta, Parchment } from 'quill/core'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { attributesRemovingFormats, type Formats } from './attributes_removing_formats.ts'
import { cursorOf, moveCursor } from './cursor.ts'
import { commitComposition } from './ime_composition.ts'

/**
 * The selected text or the cursor's position, and the changes that toolbar buttons make there. They don't open the keyboard,
 * except for a format of the next letters.
 */
export class SelectionFormatter {
  readonly #quill: Quill
  /** Formats that the whole selection has in common. They are only kept up to date while somebody subscribes. */
  readonly formats = signal<Formats>(
    {},
    {
      watched: () => {
        this.#updateFormats()
        this.#quill.on('editor-change', this.#updateFormats)
      },
      unwatched: () => this.#quill.off('editor-change', this.#updateFormats),
    },
  )

  constructor(quill: Quill) {
    this.#quill = quill
  }

  /** Sets a format of the selected lines or letters, depending on the format's kind. `null` removes it. */
  async format(name: string, value: unknown): Promise<void> {
    const quill = this.#quill
    await commitComposition(quill)
    const { index, length } = cursorOf(quill)
    if (quill.scroll.query(name, Parchment.Scope.BLOCK))
      quill.formatLine(index, length, { [name]: value }, 'user')
    else if (length > 0) quill.formatText(index, length, { [name]: value }, 'user')
    // Without a selection, the format applies to the next letters that the user types. Quill focuses the editor for that.
    else quill.format(name, value, 'user')
    this.#updateFormats()
  }

  /** Removes all formats of the selected letters and lines. Quill's own `removeFormat` would delete the pictures, too. */
  async clearFormats(): Promise<void> {
    const quill = this.#quill
    await commitComposition(quill)
    const { index, length } = cursorOf(quill)
    const { ops } = quill.getContents(index, length)
    const lines = quill.getLines(index, Math.max(length, 1))
    quill.formatLine(index, length, attributesRemovingFormats(lines.map((line) => line.formats())), 'user')
    quill.formatText(
      index,
      length,
      attributesRemovingFormats(ops.map(({ attributes = {} }) => attributes)),
      'user',
    )
    if (length === 0)
      for (const name of Object.keys(attributesRemovingFormats([quill.getFormat(index)])))
        quill.format(name, null, 'user')
    this.#updateFormats()
  }

  /**
   * Makes the selected text a link. With no selection it changes the address of the link at the cursor, or inserts the address
   * as text. An empty address removes the link.
   */
  async link(address: string): Promise<void> {
    const quill = this.#quill
    await commitComposition(quill)
    const { index, length } = cursorOf(quill)
    const [leaf] = quill.getLeaf(index)
    const value = address || null
    if (length > 0) quill.formatText(index, length, { link: value }, 'user')
    else if (leaf && quill.getFormat(index).link !== undefined)
      quill.formatText(quill.getIndex(leaf), leaf.length(), { link: value }, 'user')
    else if (value) await this.replace(address, { link: value })
    this.#updateFormats()
  }

  /** Replaces the selection by a text and puts the cursor behind it. */
  async replace(text: string, formats?: Formats): Promise<void> {
    const quill = this.#quill
    await commitComposition(quill)
    const { index, length } = cursorOf(quill)
    quill.updateContents(new Delta().retain(index).insert(text, formats).delete(length), 'user')
    moveCursor(quill, index + text.length)
  }

  #updateFormats = (): void => {
    const formats = this.#quill.getFormat(this.#quill.selection.savedRange)
    if (!isDeepEqual(formats, this.formats.peek())) this.formats.value = formats
  }
}
