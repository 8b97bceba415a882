import Quill, { Delta } from 'quill/core'
import type { BodyInsert } from '#common/body/body_inserts.ts'
import { transformRemoteChange } from '#common/body/concurrent_edits/merge_bodies.ts'
import { EditorBodyCodec } from '#common/body/editor_body_codec.ts'
import { QuillDocumentHelper } from '#common/body/text_and_media_in_body.ts'
import { MediaGroupData } from '#common/records/media/media_group_data.ts'
import { normalizeLineBreaks } from '#common/text/normalize_line_breaks.ts'
import { backspaceEndsHeading } from './backspace_ends_heading.ts'
import { backspaceMovesToEmbedFirst } from './backspace_moves_to_embed_first.ts'
import { createFormatRegistry } from './create_format_registry.ts'
import { cursorOf, moveCursor } from './cursor.ts'
import { dispatchSoftKeyboardKeys } from './dispatch_soft_keyboard_keys.ts'
import type { EmbedBlot } from './embed_blot.ts'
import { embedEdgeTapSetsCursor } from './embed_edge_tap_sets_cursor.ts'
import { keepEmbedsOnOwnLine } from './embeds_on_own_line.ts'
import { endLinksAtTyping } from './end_links_at_typing.ts'
import { groupUndoSteps } from './group_undo_steps.ts'
import { handleCheckboxTaps } from './handle_checkbox_taps.ts'
import {
  affectsCursorLine,
  commitComposition,
  contentsWithComposition,
  withoutEndingComposition,
} from './ime_composition.ts'
import { insertBlockEmbed, insertEmbedBelowLine, replaceBlockEmbed } from './insert_embed.ts'
import { keepFormatsOnNewLine } from './keep_formats_on_new_line.ts'
import { endPendingFormatWithComposition } from './pending_format.ts'
import { makeLongLineInsertionFast } from './performance/make_long_line_insertion_fast.ts'
import { makeLongTextInsertionFast } from './performance/make_long_text_insertion_fast.ts'
import type { RootBlot } from './root_blot.ts'
import { SelectionFormatter } from './selection_formatter.ts'
import { setUpClipboard } from './set_up_clipboard.ts'
import { tabLeavesAfterEscape } from './tab_leaves_after_escape.ts'

/**
 * Text at the start of a line that a space turns into a list. Unlike in Quill, only "1." begins a numbered list: a date such as
 * "24." would lose its number.
 */
const listPrefix = /^\s*?(1\.|-|\*|\[ ?\]|\[x\])$/

interface Options {
  /** Whether an empty entry begins with an indentation of four spaces. */
  readonly articleIndent?: boolean
  /**
   * Called after every change, also of text that is still being composed. It runs at each letter, so it must be fast for long
   * texts, too.
   */
  readonly onChange?: () => void
}

/** An editor and the body that is edited in it. `BaseQuillEditor` shows it. */
export class QuillControllerContainer {
  readonly element = document.createElement('div')
  readonly quill: Quill
  readonly selected: SelectionFormatter
  /** Spaces that the editor itself has inserted into an empty entry, to indent its first paragraph. */
  readonly #indentation: string
  /** The body as it was opened. Undefined after the first change. An unchanged body is stored exactly as it was. */
  #unchangedBody: string | undefined
  #isChanged = false
  /**
   * The text at the last click outside of the editor, such as on "add photo". If it has changed since then, the user has gone
   * on writing.
   */
  #textAtLastClick: string | null = null

  constructor(body: string, { articleIndent = false, onChange = () => {} }: Options = {}) {
    this.quill = new Quill(this.element, {
      registry: createFormatRegistry(),
      modules: {
        history: { userOnly: true },
        keyboard: { bindings: { 'list autofill': { prefix: listPrefix } } },
      },
    })
    this.selected = new SelectionFormatter(this.quill)
    for (const extend of extensions) extend(this.quill, this.selected)
    const opened = EditorBodyCodec.decode(body)
    this.#indentation = articleIndent && EditorBodyCodec.isEmpty(opened) ? '    ' : ''
    this.#setInitialContent(this.#indentation ? new Delta().insert(`${this.#indentation}\n`) : opened)
    this.#unchangedBody = body
    const change = () => {
      this.#unchangedBody = undefined
      this.#isChanged = true
      onChange()
    }
    this.quill.on('text-change', change)
    this.quill.root.addEventListener('input', change)
    document.addEventListener('click', this.#noteClick, true)
  }

  get rootBlot(): RootBlot {
    return this.quill.scroll as RootBlot
  }

  get hasContent(): boolean {
    return !this.#isEmpty(contentsWithComposition(this.quill))
  }

  /** The body to store, including text that is still being composed. */
  get jsonContent(): string {
    if (this.#unchangedBody !== undefined) return this.#unchangedBody
    const document = contentsWithComposition(this.quill)
    if (this.#isEmpty(document)) return ''
    return QuillDocumentHelper.migrateImageEmbedsToMediaGroup(EditorBodyCodec.encode(document))
  }

  /** Returns the entry's body if it has changed since the last call. */
  takeChanges(): string | undefined {
    if (!this.#isChanged) return undefined
    this.#isChanged = false
    return this.jsonContent
  }

  /**
   * Merges a change that another window or device has made. `known` is the version on which both changes are based. The cursor
   * stays in its text, and undo only affects what was written here.
   */
  async mergeText(known: string, elsewhere: string): Promise<void> {
    const { quill } = this
    const change = () => transformRemoteChange(known, quill.getContents(), elsewhere)
    const apply = () => quill.updateContents(change(), 'api')
    if (withoutEndingComposition(quill, () => !affectsCursorLine(quill, change()) && apply())) return
    await commitComposition(quill)
    apply()
  }

  /** Replaces the whole text of the editor. An empty body changes nothing. */
  replaceContent(body: string): void {
    if (body !== '') this.quill.setContents(EditorBodyCodec.decode(body), 'user')
  }

  /** Inserts another body at the cursor, or replaces an empty document. The cursor is behind the inserted text afterwards. */
  async insertBody(body: string): Promise<void> {
    const { quill } = this
    await commitComposition(quill)
    const document = EditorBodyCodec.decode(body)
    if (EditorBodyCodec.isEmpty(document)) return
    quill.history.cutoff()
    if (EditorBodyCodec.isEmpty(quill.getContents())) {
      quill.setContents(document, 'user')
      moveCursor(quill, quill.getLength() - 1)
      return
    }
    // A plain last line continues in the line with the cursor, so its line break is dropped.
    const { insert, attributes } = document.ops.at(-1) ?? {}
    const isPlain = typeof insert === 'string' && insert.endsWith('\n') && !attributes
    const added = isPlain ? document.slice(0, document.length() - 1) : document
    const { index } = cursorOf(quill)
    quill.updateContents(new Delta().retain(index).concat(added), 'user')
    moveCursor(quill, index + added.length())
  }

  /** Appends text at the end of the document. It gets a line of its own if the last line isn't blank. */
  insertEnd(text: string): void {
    if (text === '') return
    const [last] = this.quill.getLine(this.quill.getLength() - 1)
    const isBlank = last?.domNode.textContent?.trim() === '' && last.length() > 0
    const end = this.quill.getLength() - 1
    const lines = normalizeLineBreaks(text)
    this.quill.updateContents(new Delta().retain(end).insert(isBlank ? lines : `\n${lines}`), 'user')
    moveCursor(this.quill, this.quill.getLength() - 1)
  }

  insertMediaGroup(group: MediaGroupData): Promise<void> {
    return this.insert({ 'media-group': MediaGroupData.toJsonText(group) })
  }

  insert(embed: Exclude<BodyInsert['insert'], string>): Promise<void> {
    const isWriting = this.#textAtLastClick !== null && this.#textAtLastClick !== this.quill.root.textContent
    if (isWriting) return insertEmbedBelowLine(this.quill, embed)
    // The indentation of an empty entry would become a blank line above the embed.
    if (!this.hasContent) this.quill.deleteText(0, this.quill.getLength() - 1, 'user')
    return insertBlockEmbed(this.quill, embed)
  }

  /** Replaces an embed that was edited in a sheet or on the page for link cards. Without a new one, deletes it. */
  replaceEmbed(card: EmbedBlot, embed?: BodyInsert): Promise<void> {
    return replaceBlockEmbed(this.quill, card, embed)
  }

  requestFocus(): void {
    this.quill.focus()
  }

  unfocus(): void {
    this.quill.blur()
  }

  dispose(): void {
    document.removeEventListener('click', this.#noteClick, true)
    this.quill.scroll.detach()
  }

  readonly #noteClick = ({ target }: MouseEvent) => {
    if (!this.element.contains(target as Node)) this.#textAtLastClick = this.quill.root.textContent
  }

  /** Whether the document is empty, or contains only the indentation that the editor has inserted itself. */
  #isEmpty(document: Delta): boolean {
    return `${this.#indentation}\n`.endsWith(document.ops.map(({ insert }) => insert).join(''))
  }

  #setInitialContent(document: Delta): void {
    this.quill.setContents(document, 'silent')
    this.quill.history.clear()
    moveCursor(this.quill, this.quill.getLength() - 1)
  }
}

const extensions = [
  makeLongTextInsertionFast,
  makeLongLineInsertionFast,
  groupUndoSteps,
  dispatchSoftKeyboardKeys,
  embedEdgeTapSetsCursor,
  backspaceMovesToEmbedFirst,
  backspaceEndsHeading,
  keepFormatsOnNewLine,
  endPendingFormatWithComposition,
  endLinksAtTyping,
  keepEmbedsOnOwnLine,
  setUpClipboard,
  handleCheckboxTaps,
  tabLeavesAfterEscape,
]
