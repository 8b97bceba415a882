import type Quill from 'quill/core'
import { Delta, type Op } from 'quill/core'
import { UnsavedWorkStorage } from '#app/bridge/unsaved_work_storage.ts'
import { parseInserts } from '#common/body/body_inserts.ts'
import { EditorBodyCodec } from '#common/body/editor_body_codec.ts'
import { normalizeLineBreaks } from '#common/text/normalize_line_breaks.ts'
import { pasteLines, pasteText } from './paste_lines.ts'
import { pastedHtmlReader } from './pasted_html.ts'

/** Storage name of embeds that were cut out and not pasted yet. While they are stored here, their photos aren't deleted. */
const cutEmbedsKey = 'cut out'

type Values = Readonly<Record<string, unknown>>

/**
 * Sets up copy and paste. Text that was copied in this app keeps all formats and embeds; from other programs only text,
 * headings, lists and links are pasted.
 */
export function setUpClipboard(quill: Quill): void {
  const { clipboard } = quill
  clipboard.onCopy = ({ index, length }, isCut) => {
    const { ops } = quill.getContents(index, length)
    const text = ops.map(({ insert }) => (typeof insert === 'string' ? insert : '')).join('')
    const embeds = ops.filter(({ insert }) => typeof insert === 'object')
    if (isCut && embeds.length > 0) UnsavedWorkStorage.set(cutEmbedsKey, JSON.stringify(embeds))
    else UnsavedWorkStorage.remove(cutEmbedsKey)
    const data = escapeHtml(EditorBodyCodec.encode(new Delta(ops)))
    return { html: `<div style="white-space: pre-wrap" data-diary="${data}">${toHtml(ops)}</div>`, text }
  }

  const readForeignHtml = pastedHtmlReader(quill)
  clipboard.onPaste = (range, { html = '', text = '' }) => {
    const copied = readOwnFormat(html)
    if (copied) UnsavedWorkStorage.remove(cutEmbedsKey)
    const words = copied ?? readForeignHtml(html)
    if (words.length() > 0) pasteLines(quill, range, words, !copied)
    else pasteText(quill, range, normalizeLineBreaks(text))
  }
  // Runs before Quill's own paste handler, which drops the text if the clipboard also contains a picture.
  quill.root.addEventListener(
    'paste',
    (event) => {
      const { clipboardData } = event
      if (event.defaultPrevented || !clipboardData || !quill.isEnabled()) return
      event.preventDefault()
      const [html = '', text = '', links = ''] = ['text/html', 'text/plain', 'text/uri-list'].map((type) =>
        clipboardData.getData(type),
      )
      clipboard.onPaste(quill.getSelection(true), { html, text: text || removeUriComments(links) })
    },
    true,
  )
}

/** Removes the comment lines of a `text/uri-list`, which begin with "#". */
const removeUriComments = (links: string) => links.replace(/^#.*\r?\n?/gm, '').trim()

/**
 * Returns text that was copied in this app, or undefined. The app copies text as a stored body, because the editor can open
 * every body. Any web page can put a `data-diary` attribute into what is copied from it.
 */
function readOwnFormat(html: string): Delta | undefined {
  const page = new DOMParser().parseFromString(html, 'text/html')
  const body = page.querySelector<HTMLElement>('[data-diary]')?.dataset.diary ?? ''
  return parseInserts(body)?.length ? EditorBodyCodec.decode(body) : undefined
}

const escapeHtml = (text: string) => text.replace(/[&<>"]/g, (letter) => `&#${letter.charCodeAt(0)};`)

const tags = { bold: 'b', italic: 'i', underline: 'u', strike: 's' }

/** Converts copied text to HTML for other programs, which don't know this editor's formats. */
function toHtml(ops: readonly Op[]): string {
  let html = ''
  new Delta([...ops]).eachLine(({ ops: words }, { header, list, blockquote, indent }) => {
    const inner = words.map(({ insert, attributes = {} }) =>
      typeof insert === 'string' ? wrapInTags(insert, attributes) : '',
    )
    const tag = header ? `h${header}` : blockquote ? 'blockquote' : 'p'
    const line = inner.join('')
    html += list
      ? wrapInLists(`<li>${line}</li>`, list === 'ordered' ? 'ol' : 'ul', Number(indent ?? 0) + 1)
      : `<${tag}>${line}</${tag}>`
  })
  // Joins neighbouring lists. Otherwise each item would be a list of its own, and each number a 1.
  while (/<\/([ou]l)><\1>/.test(html)) html = html.replace(/<\/([ou]l)><\1>/g, '')
  return html
}

const wrapInLists = (item: string, tag: string, depth: number) =>
  `<${tag}>`.repeat(depth) + item + `</${tag}>`.repeat(depth)

function wrapInTags(text: string, attributes: Values): string {
  return Object.entries(tags).reduce(
    (inner, [name, tag]) => (attributes[name] ? `<${tag}>${inner}</${tag}>` : inner),
    escapeHtml(text),
  )
}
