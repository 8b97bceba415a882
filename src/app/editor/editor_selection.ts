import { signal } from '@preact/signals-core'
import type Quill from 'quill/core'
import { Delta, Parchment } from 'quill/core'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { commitComposition } from './composition.ts'
import { cursorOf, moveCursor } from './cursor.ts'
import { type Formats, withoutFormats } from './without_formats.ts'

/** The words that are selected, or the place of the cursor, and what can be done to them. It raises no keyboard. */
export class EditorSelection {
  readonly #quill: Quill
  /** What all of them have in common. Without a watcher it costs nothing. */
  readonly formats = signal<Formats>(
    {},
    {
      watched: () => {
        this.#look()
        this.#quill.on('editor-change', this.#look)
      },
      unwatched: () => this.#quill.off('editor-change', this.#look),
    },
  )

  constructor(quill: Quill) {
    this.#quill = quill
  }

  /** For whole lines or for letters, as it is with that format. `null` takes it away. */
  async format(name: string, value: unknown): Promise<void> {
    const quill = this.#quill
    await commitComposition(quill)
    const { index, length } = cursorOf(quill)
    if (quill.scroll.query(name, Parchment.Scope.BLOCK))
      quill.formatLine(index, length, { [name]: value }, 'user')
    else if (length > 0) quill.formatText(index, length, { [name]: value }, 'user')
    // The next letters shall have it, so the person is about to write.
    else quill.format(name, value, 'user')
    this.#look()
  }

  /** Letters and lines become plain again. The editor's own way takes the pictures away, too. */
  async clearFormats(): Promise<void> {
    const quill = this.#quill
    await commitComposition(quill)
    const { index, length } = cursorOf(quill)
    const { ops } = quill.getContents(index, length)
    const lines = quill.getLines(index, Math.max(length, 1))
    quill.formatLine(index, length, withoutFormats(lines.map((line) => line.formats())), 'user')
    quill.formatText(index, length, withoutFormats(ops.map(({ attributes = {} }) => attributes)), 'user')
    if (length === 0)
      for (const name of Object.keys(withoutFormats([quill.getFormat(index)])))
        quill.format(name, null, 'user')
    this.#look()
  }

  /**
   * Makes them a link, and of nothing selected the address itself. The link in which the cursor stands gets another
   * address, and with the empty text it is none any more.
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
    this.#look()
  }

  /** The cursor stands behind the text then. */
  async replace(text: string, formats?: Formats): Promise<void> {
    const quill = this.#quill
    await commitComposition(quill)
    const { index, length } = cursorOf(quill)
    quill.updateContents(new Delta().retain(index).insert(text, formats).delete(length), 'user')
    moveCursor(quill, index + text.length)
  }

  #look = (): void => {
    const formats = this.#quill.getFormat(this.#quill.selection.savedRange)
    if (!isDeepEqual(formats, this.formats.peek())) this.formats.value = formats
  }
}
