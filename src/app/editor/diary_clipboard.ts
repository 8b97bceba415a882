import type Quill from 'quill/core'
import { Delta, type Op } from 'quill/core'
import { PageMemory } from '#app/bridge/page_memory.ts'
import { isJsonObject, parsed } from '#common/records/json_members.ts'

/** What comes along from other pages. Their colours and letters stay behind. */
const taken = ['bold', 'italic', 'underline', 'strike', 'link', 'header', 'list', 'blockquote', 'indent']

type Values = Readonly<Record<string, unknown>>

/** Within the diary everything is copied as it is; from outside come words, headings, lists and links. */
export function diaryClipboard(quill: Quill): void {
  const { clipboard } = quill
  clipboard.onCopy = ({ index, length }) => {
    const { ops } = quill.getContents(index, length)
    const text = ops.map(({ insert }) => (typeof insert === 'string' ? insert : '')).join('')
    // Until they are put in somewhere, nothing else may name the photos among it.
    const cards = ops.filter(({ insert }) => typeof insert === 'object')
    if (cards.length > 0) PageMemory.keep('copied', JSON.stringify(cards))
    else PageMemory.drop('copied')
    return { html: `<div data-diary="${escaped(JSON.stringify(ops))}">${toHtml(ops)}</div>`, text }
  }

  const format = (name: string, read: (node: HTMLElement) => unknown) => (node: Node, delta: Delta) =>
    delta.reduce(
      (sum, { insert = '', attributes }) =>
        sum.insert(insert, { [name]: read(node as HTMLElement), ...attributes }),
      new Delta(),
    )
  clipboard.addMatcher(
    'h1,h2,h3,h4,h5,h6',
    format('header', ({ tagName }) => Math.min(3, Number(tagName[1]))),
  )
  clipboard.addMatcher('li', (node, delta) => {
    const item = node as HTMLElement
    const level = listsAround(item) - 1
    const own = level > 0 ? format('indent', () => level)(item, delta) : delta
    const box = item.querySelector<HTMLInputElement>(':scope > input, :scope > :not(ul, ol) > input')
    if (box?.type !== 'checkbox') return own
    // Between the box and its words there is mostly a blank.
    const words = own.slice(/^\s/.test(String(own.ops[0]?.insert)) ? 1 : 0)
    return format('list', () => (box.checked ? 'checked' : 'unchecked'))(item, words)
  })
  clipboard.addMatcher('script,noscript,template,title', () => new Delta())
  clipboard.addMatcher(
    'blockquote',
    format('blockquote', () => true),
  )
  clipboard.addMatcher('a[href]', (node, delta) => {
    const { href } = node as HTMLAnchorElement
    return /^(https?|mailto|tel):/.test(href) ? format('link', () => href)(node, delta) : delta
  })

  const convert = clipboard.convert.bind(clipboard)
  clipboard.convert = ({ html, text }, formats = {}) => {
    const copied = html && copiedHere(html)
    if (copied) return copied
    // With "\r\n" in it the editor would set the cursor one too far for every line.
    const delta = convert({ html, text: text?.replace(/\r\n?/g, '\n') }, formats)
    return html ? delta.reduce(takeWords, new Delta()) : delta
  }
}

function listsAround(item: Element): number {
  const list = item.parentElement?.closest('ul, ol')
  return list ? 1 + listsAround(list) : 0
}

function copiedHere(html: string): Delta | undefined {
  const page = new DOMParser().parseFromString(html, 'text/html')
  const operations = parsed(page.querySelector<HTMLElement>('[data-diary]')?.dataset.diary ?? '')
  const isOurs = (operation: unknown) =>
    isJsonObject(operation) &&
    (typeof operation.insert === 'string' ||
      (isJsonObject(operation.insert) && isJsonObject(parsed(String(operation.insert.card)))))
  // Any page can put such a mark into what it lets be copied.
  return Array.isArray(operations) && operations.every(isOurs) ? new Delta(operations as Op[]) : undefined
}

function takeWords(sum: Delta, { insert, attributes = {} }: Op): Delta {
  if (typeof insert !== 'string') return sum
  return sum.insert(
    insert,
    Object.fromEntries(Object.entries(attributes).filter(([name]) => taken.includes(name))),
  )
}

const escaped = (text: string) => text.replace(/[&<>"]/g, (letter) => `&#${letter.charCodeAt(0)};`)

const tags = { bold: 'b', italic: 'i', underline: 'u', strike: 's' }

/** For other programs, which know nothing of our lines. */
function toHtml(ops: readonly Op[]): string {
  let html = ''
  new Delta([...ops]).eachLine(({ ops: words }, { header, list, blockquote }) => {
    const inner = words.map(({ insert, attributes = {} }) =>
      typeof insert === 'string' ? marked(insert, attributes) : '',
    )
    const listTag = list === 'ordered' ? 'ol' : 'ul'
    const tag = header ? `h${header}` : blockquote ? 'blockquote' : 'p'
    const line = inner.join('')
    html += list ? `<${listTag}><li>${line}</li></${listTag}>` : `<${tag}>${line}</${tag}>`
  })
  return html
}

function marked(text: string, attributes: Values): string {
  return Object.entries(tags).reduce(
    (inner, [name, tag]) => (attributes[name] ? `<${tag}>${inner}</${tag}>` : inner),
    escaped(text),
  )
}
