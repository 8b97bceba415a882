import type Quill from 'quill/core'
import { Delta, type Op } from 'quill/core'
import { EmojiHelper } from '#common/text/emoji_helper.ts'
import { normalizeText } from '#common/text/normalize_text.ts'
import { checkboxOf, listLevelOf } from './pasted_lists.ts'
import { preserveSpaces, tablesToLines, textsIn } from './tables_to_lines.ts'

/** What comes along from other pages. Their colours and letters stay behind. */
const taken = ['bold', 'italic', 'underline', 'strike', 'link', 'header', 'list', 'blockquote', 'indent']

/** As from Markdown. */
const divider = JSON.stringify({ insert: { divider: 'hr' } })

/** What the editor keeps for those who inherit from it. */
interface Reader extends Pick<Quill['clipboard'], 'addMatcher'> {
  normalizeHTML(page: Document): void
  convertHTML(html: string): Delta
}

/** From outside come words, headings, lists, dividers and links. Answers what reads a page. */
export function pastedHtmlReader(quill: Quill): (html: string) => Delta {
  const reader = quill.clipboard as unknown as Reader
  const normalize = reader.normalizeHTML.bind(reader)
  reader.normalizeHTML = (page) => {
    normalize(page)
    for (const picture of page.querySelectorAll<HTMLImageElement>('img[alt]'))
      if (EmojiHelper.emojiRegex.exec(picture.alt)?.[0] === picture.alt) picture.replaceWith(picture.alt)
    tablesToLines(page)
    for (const text of textsIn(page.body)) keepWideBlanks(text)
  }
  reader.addMatcher('h1,h2,h3,h4,h5,h6', (node, delta) =>
    withFormat(delta, 'header', Math.min(3, Number(node.nodeName[1]))),
  )
  reader.addMatcher('li', (node, delta) => {
    const point = node as HTMLElement
    const own = pointOf(delta, listLevelOf(point))
    const box = checkboxOf(point, String(own.ops[0]?.insert))
    return box ? withFormat(own.slice(box.length), 'list', box.list) : own
  })
  reader.addMatcher('script,noscript,template,title', () => new Delta())
  reader.addMatcher('hr', () => new Delta().insert({ card: divider }).insert('\n'))
  reader.addMatcher('blockquote', (_, delta) => withFormat(delta, 'blockquote', true))
  reader.addMatcher('a[href]', (node, delta) => {
    // What another page names by a mere path would lead into the diary.
    const address = (node as HTMLElement).getAttribute('href')?.trim() ?? ''
    return /^(https?|mailto|tel):/i.test(address) ? withFormat(delta, 'link', address) : delta
  })
  reader.addMatcher(Node.TEXT_NODE, (node, delta) => {
    if (!keepsBlanks(node.parentElement)) return delta
    const text = normalizeText((node as Text).data)
    const isLineEnd = !text.endsWith('\n') && String(delta.ops.at(-1)?.insert).endsWith('\n')
    return new Delta().insert(isLineEnd ? `${text}\n` : text)
  })
  return (html) => {
    const words = reader.convertHTML(html).reduce(takeWords, new Delta())
    const { insert, attributes } = words.ops.at(-1) ?? {}
    // The last line goes on in the one where the cursor is.
    return !attributes && String(insert).endsWith('\n') ? words.slice(0, words.length() - 1) : words
  }
}

/** Only the first line of a point has its sign. The paragraphs below it stand under its words, and the numbers go on. */
function pointOf(delta: Delta, level: number): Delta {
  const point = new Delta()
  delta.eachLine((words, formats, index) => {
    for (const operation of words.ops) point.push(operation)
    const own = index === 0 ? level > 0 && { indent: level } : { list: noSign, indent: level + 1 }
    point.insert('\n', index > 0 && formats.list ? formats : { ...own, ...formats })
  })
  return point
}

/** Else the editor would make a point of each line in a list. */
const noSign = 'none'

const withFormat = (delta: Delta, name: string, value: unknown): Delta =>
  delta.reduce(
    (sum, { insert = '', attributes }) => sum.insert(insert, { [name]: value, ...attributes }),
    new Delta(),
  )

function takeWords(sum: Delta, { insert, attributes = {} }: Op): Delta {
  // Any page can name a card of its own.
  if (typeof insert !== 'string') return insert?.card === divider ? sum.insert(insert) : sum
  return sum.insert(
    normalizeText(insert),
    Object.fromEntries(
      Object.entries(attributes).filter(([name, value]) => taken.includes(name) && value !== noSign),
    ),
  )
}

/** The editor would take the blanks that begin a Chinese paragraph for those of the page's source. */
function keepWideBlanks(text: Text): void {
  const parts = text.data.split(/([\u2000-\u200a\u3000]+)/)
  if (parts.length === 1) return
  text.replaceWith(
    ...parts.map((part, index) => (index % 2 ? preserveSpaces(part, text.ownerDocument) : part)),
  )
}

/** Chats and programs write line breaks as such, and not as elements. */
function keepsBlanks(element: HTMLElement | null): boolean {
  if (!element || element.tagName === 'PRE') return false
  const blanks = element.style.whiteSpace || element.style.getPropertyValue('white-space-collapse')
  return blanks ? /^(pre|break)/.test(blanks) : keepsBlanks(element.parentElement)
}
