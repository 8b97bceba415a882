import Quill, { Delta } from 'quill/core'
import { EditorBody } from '#common/body/editor_body.ts'
import type { Insert } from '#common/body/insert.ts'
import { changeElsewhere } from '#common/body/merge_bodies.ts'
import { QuillDocumentHelper } from '#common/body/quill_document_helper.ts'
import { MediaGroupData } from '#common/records/media/media_group_data.ts'
import { normalizeText } from '#common/text/normalize_text.ts'
import { backspaceEndsHeading } from './backspace_ends_heading.ts'
import { buildLinesInBulk } from './build_lines_in_bulk.ts'
import type { Card } from './card.ts'
import {
  commitComposition,
  contentsWithComposition,
  isWhereCursorIs,
  withoutEndingComposition,
} from './composition.ts'
import { cursorOf, moveCursor } from './cursor.ts'
import { diaryClipboard } from './diary_clipboard.ts'
import { EditorSelection } from './editor_selection.ts'
import { keepEmbedsOnOwnLine } from './embeds_on_own_line.ts'
import { endLinksAtTyping } from './end_links_at_typing.ts'
import { diaryFormats } from './formats.ts'
import { groupUndoSteps } from './group_undo_steps.ts'
import { handleCheckboxTaps } from './handle_checkbox_taps.ts'
import { handleEmbedTaps } from './handle_embed_taps.ts'
import { insertBelowLine, insertBlockEmbed, replaceBlockEmbed } from './insert_embed.ts'
import { insertLinesInBulk } from './insert_lines_in_bulk.ts'
import { keepFormatsOnNewLine } from './keep_formats_on_new_line.ts'
import type { Page } from './page.ts'
import { endPendingFormatNow } from './pending_format.ts'
import { handleSoftKeyboard } from './soft_keyboard.ts'
import { stepOverEmbeds } from './step_over_embeds.ts'
import { tabLeavesAfterEscape } from './tab_leaves_after_escape.ts'

/** What makes a list of a line when a blank follows. A day like "24." stays, as the number would be lost. */
const listSign = /^\s*?(1\.|-|\*|\[ ?\]|\[x\])$/

interface Options {
  /** Four blanks begin a body that is still empty. */
  readonly articleIndent?: boolean
  /** After every change, also of letters that are still being composed. It must cost nothing that grows with the text. */
  readonly onChange?: () => void
}

/** One editor with the body that is written in it. `BaseQuillEditor` shows it. */
export class QuillControllerContainer {
  readonly element = document.createElement('div')
  readonly quill: Quill
  readonly selected: EditorSelection
  /** The text that was opened, as long as nobody has changed it. */
  #opened: string | undefined
  #isChanged = false
  /** What stood here when the person last touched anything else. Whoever has written since then still writes. */
  #atLastTap: string | null = null

  constructor(body: string, { articleIndent = false, onChange = () => {} }: Options = {}) {
    this.quill = new Quill(this.element, {
      registry: diaryFormats(),
      modules: {
        history: { userOnly: true },
        keyboard: { bindings: { 'list autofill': { prefix: listSign } } },
      },
    })
    this.selected = new EditorSelection(this.quill)
    for (const rule of rules) rule(this.quill, this.selected)
    const opened = EditorBody.open(body)
    const isNew = EditorBody.isEmpty(opened)
    this.#show(isNew && articleIndent ? new Delta().insert('    \n') : opened)
    this.#opened = isNew && articleIndent ? undefined : body
    const change = () => {
      this.#opened = undefined
      this.#isChanged = true
      onChange()
    }
    this.quill.on('text-change', change)
    this.quill.root.addEventListener('input', change)
    document.addEventListener('click', this.#noteClick, true)
  }

  get page(): Page {
    return this.quill.scroll as Page
  }

  get hasContent(): boolean {
    return !EditorBody.isEmpty(contentsWithComposition(this.quill))
  }

  /** The body as it is to be stored, with the letters that are still being composed. */
  get jsonContent(): string {
    if (this.#opened !== undefined) return this.#opened
    const document = contentsWithComposition(this.quill)
    if (EditorBody.isEmpty(document)) return ''
    return QuillDocumentHelper.migrateImageEmbedsToMediaGroup(EditorBody.store(document))
  }

  /** The body, if it was changed since this was last asked. */
  takeChanges(): string | undefined {
    if (!this.#isChanged) return undefined
    this.#isChanged = false
    return this.jsonContent
  }

  /**
   * Puts what another window or device has written to what stands here, which was `known` a moment ago. The cursor stays
   * with its words, and an undo takes back only what was written here.
   */
  async takeIn(known: string, elsewhere: string): Promise<void> {
    const { quill } = this
    const change = () => changeElsewhere(known, quill.getContents(), elsewhere)
    const take = () => quill.updateContents(change(), 'api')
    if (withoutEndingComposition(quill, () => !isWhereCursorIs(quill, change()) && take())) return
    await commitComposition(quill)
    take()
  }

  /** Puts another body in the place of the whole document; an empty one changes nothing. */
  replaceContent(body: string): void {
    if (body !== '') this.quill.setContents(EditorBody.open(body), 'user')
  }

  /** Adds another body at the cursor, or puts it in the place of an empty one. The cursor stands behind it then. */
  async insertBody(body: string): Promise<void> {
    const { quill } = this
    await commitComposition(quill)
    const document = EditorBody.open(body)
    if (EditorBody.isEmpty(document)) return
    quill.history.cutoff()
    if (!this.hasContent) {
      quill.setContents(document, 'user')
      moveCursor(quill, quill.getLength() - 1)
      return
    }
    // A plain last line ends where the line of the cursor does.
    const { insert, attributes } = document.ops.at(-1) ?? {}
    const isPlain = typeof insert === 'string' && insert.endsWith('\n') && !attributes
    const added = isPlain ? document.slice(0, document.length() - 1) : document
    const { index } = cursorOf(quill)
    quill.updateContents(new Delta().retain(index).concat(added), 'user')
    moveCursor(quill, index + added.length())
  }

  /** Behind everything that is written, on a line of its own if there are words in the last one. */
  insertEnd(text: string): void {
    if (text === '') return
    const [last] = this.quill.getLine(this.quill.getLength() - 1)
    const isBlank = last?.domNode.textContent?.trim() === '' && last.length() > 0
    const end = this.quill.getLength() - 1
    const lines = normalizeText(text)
    this.quill.updateContents(new Delta().retain(end).insert(isBlank ? lines : `\n${lines}`), 'user')
    moveCursor(this.quill, this.quill.getLength() - 1)
  }

  insertMediaGroup(group: MediaGroupData): Promise<void> {
    return this.insert({ 'media-group': MediaGroupData.toJsonText(group) })
  }

  insert(embed: Exclude<Insert['insert'], string>): Promise<void> {
    const isWriting = this.#atLastTap !== null && this.#atLastTap !== this.quill.root.textContent
    return isWriting ? insertBelowLine(this.quill, embed) : insertBlockEmbed(this.quill, embed)
  }

  /** For what was changed beside the text: its sheet, the page of a link. */
  replaceEmbed(card: Card, embed?: Insert): Promise<void> {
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
    if (!this.element.contains(target as Node)) this.#atLastTap = this.quill.root.textContent
  }

  #show(document: Delta): void {
    this.quill.setContents(document, 'silent')
    this.quill.history.clear()
    moveCursor(this.quill, this.quill.getLength() - 1)
  }
}

const rules = [
  insertLinesInBulk,
  buildLinesInBulk,
  groupUndoSteps,
  handleSoftKeyboard,
  handleEmbedTaps,
  stepOverEmbeds,
  backspaceEndsHeading,
  keepFormatsOnNewLine,
  endPendingFormatNow,
  endLinksAtTyping,
  keepEmbedsOnOwnLine,
  diaryClipboard,
  handleCheckboxTaps,
  tabLeavesAfterEscape,
]
