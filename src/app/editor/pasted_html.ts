import type Quill from 'quill/core'
import { Delta, type Op } from 'quill/core'
import { EmojiHelper } from '#common/text/emoji_regex.ts'
import { normalizeLineBreaks } from '#common/text/normalize_line_breaks.ts'
import { checkboxOf, listLevelOf } from './pasted_lists.ts'
import { preserveSpaces, tablesToLines, textNodesIn } from './tables_to_lines.ts'

/** Formats that are kept when text from other programs is pasted. Colours and fonts are dropped. */
const keptFormats = [
  'bold',
  'italic',
  'underline',
  'strike',
  'link',
  'header',
  'list',
  'blockquote',
  'indent',
]

/** Stored form of a pasted `<hr>`. Dividers imported from Markdown have the same value. */
const divider = JSON.stringify({ insert: { divider: 'hr' } })

/** Protected methods of Quill's clipboard that are called here. */
interface Reader extends Pick<Quill['clipboard'], 'addMatcher'> {
  normalizeHTML(page: Document): void
  convertHTML(html: string): Delta
}

/** Returns a function that turns HTML from other programs into a document of text, headings, lists, dividers and links. */
export function pastedHtmlReader(quill: Quill): (html: string) => Delta {
  const reader = quill.clipboard as unknown as Reader
  const normalize = reader.normalizeHTML.bind(reader)
  reader.normalizeHTML = (page) => {
    normalize(page)
    for (const picture of page.querySelectorAll<HTMLImageElement>('img[alt]'))
      if (EmojiHelper.emojiRegex.exec(picture.alt)?.[0] === picture.alt) picture.replaceWith(picture.alt)
    tablesToLines(page)
    for (const text of textNodesIn(page.body)) keepWideSpaces(text)
  }
  reader.addMatcher('h1,h2,h3,h4,h5,h6', (node, delta) =>
    withFormat(delta, 'header', Math.min(3, Number(node.nodeName[1]))),
  )
  reader.addMatcher('li', (node, delta) => {
    const item = node as HTMLElement
    const content = toListItem(delta, listLevelOf(item))
    const box = checkboxOf(item, String(content.ops[0]?.insert))
    return box ? withFormat(content.slice(box.length), 'list', box.list) : content
  })
  reader.addMatcher('script,noscript,template,title', () => new Delta())
  reader.addMatcher('hr', () => new Delta().insert({ card: divider }).insert('\n'))
  reader.addMatcher('blockquote', (_, delta) => withFormat(delta, 'blockquote', true))
  reader.addMatcher('a[href]', (node, delta) => {
    // Keeps only links with a full address. A relative address would point into this app.
    const address = (node as HTMLElement).getAttribute('href')?.trim() ?? ''
    return /^(https?|mailto|tel):/i.test(address) ? withFormat(delta, 'link', address) : delta
  })
  reader.addMatcher(Node.TEXT_NODE, (node, delta) => {
    if (!showsLineBreaks(node.parentElement)) return delta
    const text = normalizeLineBreaks((node as Text).data)
    const isLineEnd = !text.endsWith('\n') && String(delta.ops.at(-1)?.insert).endsWith('\n')
    return new Delta().insert(isLineEnd ? `${text}\n` : text)
  })
  return (html) => {
    const content = reader.convertHTML(html).reduce(addKnownContent, new Delta())
    const { insert, attributes } = content.ops.at(-1) ?? {}
    // The last pasted line continues in the line with the cursor, so its line break is dropped.
    return !attributes && String(insert).endsWith('\n') ? content.slice(0, content.length() - 1) : content
  }
}

/**
 * Only the first line of a list item has a marker. Its other paragraphs are indented below it, so that the numbering continues.
 */
function toListItem(delta: Delta, level: number): Delta {
  const item = new Delta()
  delta.eachLine((content, formats, index) => {
    for (const operation of content.ops) item.push(operation)
    const lineFormats = index === 0 ? level > 0 && { indent: level } : { list: noMarker, indent: level + 1 }
    item.insert('\n', index > 0 && formats.list ? formats : { ...lineFormats, ...formats })
  })
  return item
}

/** List type that marks lines without a marker while a page is read. Otherwise Quill would make a list item of each of them. */
const noMarker = 'none'

const withFormat = (delta: Delta, name: string, value: unknown): Delta =>
  delta.reduce(
    (sum, { insert = '', attributes }) => sum.insert(insert, { [name]: value, ...attributes }),
    new Delta(),
  )

function addKnownContent(sum: Delta, { insert, attributes = {} }: Op): Delta {
  // A web page may contain an element that looks like an embed of this editor, so only dividers are accepted.
  if (typeof insert !== 'string') return insert?.card === divider ? sum.insert(insert) : sum
  return sum.insert(
    normalizeLineBreaks(insert),
    Object.fromEntries(
      Object.entries(attributes).filter(([name, value]) => keptFormats.includes(name) && value !== noMarker),
    ),
  )
}

/** Keeps the wide spaces with which Chinese paragraphs begin. Quill would treat them as indentation of the HTML source. */
function keepWideSpaces(text: Text): void {
  const parts = text.data.split(/([\u2000-\u200a\u3000]+)/)
  if (parts.length === 1) return
  text.replaceWith(
    ...parts.map((part, index) => (index % 2 ? preserveSpaces(part, text.ownerDocument) : part)),
  )
}

/** Whether line breaks in this element's text are shown. Chat programs write them as characters and not as elements. */
function showsLineBreaks(element: HTMLElement | null): boolean {
  if (!element || element.tagName === 'PRE') return false
  const whiteSpace = element.style.whiteSpace || element.style.getPropertyValue('white-space-collapse')
  return whiteSpace ? /^(pre|break)/.test(whiteSpace) : showsLineBreaks(element.parentElement)
}
