import { element, icon, isOpenable, link } from './elements.js'
import { createMediaElements } from './media_elements.js'

/**
 * @typedef {{ insert: unknown, attributes?: Record<string, unknown> }} Piece
 * @typedef {{ pieces: Piece[], format: Record<string, unknown> }} Line
 */

/**
 * Returns the HTML elements for an entry's text, and the media that the text shows.
 * @param {Entry} entry
 * @returns {{ body: Node[], shown: Set<Media> }}
 */
export function createEntryBody({ delta, medias }) {
  /** @type {Set<Media>} */
  const shown = new Set()
  const count = createItemCounter()
  const lines = splitLines(delta)
  // Empty lines at the end of an entry aren't shown.
  const end = lines.findLastIndex(({ pieces, format }) => pieces.length > 0 || format.list)
  const body = lines.slice(0, end + 1).flatMap(({ pieces, format }) => {
    if (pieces.length === 0) return [paragraph([], format, count)]
    /** @type {Node[]} */
    const nodes = []
    /** @type {Piece[]} */
    let words = []
    const endWords = () => {
      if (words.length > 0) nodes.push(paragraph(words, format, count))
      words = []
    }
    for (const piece of pieces) {
      if (typeof piece.insert === 'string') words.push(piece)
      else {
        endWords()
        nodes.push(...embed(piece.insert, medias, shown))
      }
    }
    endWords()
    return nodes
  })
  return { body, shown }
}

/** @param {Piece[]} delta @returns {Line[]} */
function splitLines(delta) {
  /** @type {Line[]} */
  const lines = []
  /** @type {Piece[]} */
  let pieces = []
  for (const { insert, attributes = {} } of delta) {
    if (typeof insert !== 'string') {
      pieces.push({ insert, attributes })
      continue
    }
    for (const [index, part] of insert.split('\n').entries()) {
      if (index > 0) {
        lines.push({ pieces, format: attributes })
        pieces = []
      }
      if (part !== '') pieces.push({ insert: part, attributes })
    }
  }
  if (pieces.length > 0) lines.push({ pieces, format: {} })
  return lines
}

function createItemCounter() {
  /** @type {number[]} */
  let counts = []
  return (/** @type {Line['format']} */ { list, indent }) => {
    const level = Number(indent) || 0
    counts = list || level > 0 ? counts.slice(0, level + 1) : []
    counts[level] = list === 'ordered' ? (counts[level] ?? 0) + 1 : 0
    return counts[level]
  }
}

/** @param {Piece[]} pieces @param {Line['format']} format @param {(format: Line['format']) => number} count */
function paragraph(pieces, format, count) {
  const { header, list, blockquote, align, indent } = format
  const number = count(format)
  const words = pieces.map(formatText)
  const kind = header ? 'h3' : blockquote ? 'blockquote' : 'p'
  const isAligned = ['center', 'right', 'justify'].includes(String(align))
  const style = [
    isAligned && `text-align:${align}`,
    Number(indent) > 0 && `margin-inline-start:${Number(indent) * 1.5}em`,
  ]
  const attributes = { dir: 'auto', style: style.filter(Boolean).join(';') || undefined }
  if (!list) return element(kind, attributes, ...words)
  const marker =
    list === 'ordered' ? `${number}.` : list === 'checked' || list === 'unchecked' ? icon(list, 20) : '•'
  const className = list === 'checked' ? 'list-item checked' : 'list-item'
  return element(
    'p',
    { ...attributes, class: className },
    element('span', {}, marker),
    element('span', {}, ...words),
  )
}

/** Stored font size of normal text. Other font sizes are shown relative to it. */
const normalFontSize = 18

/** @type {[string, string][]} */
const formats = [
  ['bold', 'strong'],
  ['italic', 'em'],
  ['underline', 'u'],
  ['strike', 's'],
  ['code', 'code'],
]

/** @param {Piece} piece @returns {Node} */
function formatText({ insert, attributes = {} }) {
  /** @type {Node} */
  let node = document.createTextNode(String(insert))
  for (const [format, name] of formats) if (attributes[format]) node = element(name, {}, node)
  const [color, background] = [attributes.color, attributes.background].map(colorOf)
  const size = Number(attributes.size) / normalFontSize
  if (color || background || size > 0) {
    const style = [
      color && `--text-color:${color}`,
      background && `--text-background:${background}`,
      size > 0 && `font-size:${size}em;line-height:1.5`,
    ]
    const names = [color && 'colored', background && 'highlighted']
    const [own, className] = [style.filter(Boolean).join(';'), names.filter(Boolean).join(' ')]
    node = element('span', { style: own, class: className }, node)
  }
  return isOpenable(attributes.link) ? link(String(attributes.link), node) : node
}

/**
 * Converts a stored color to CSS. It has six hexadecimal digits, or eight with the alpha value first. Zeros at the front may be
 * missing.
 * @param {unknown} text
 */
function colorOf(text) {
  const digits = /^#?([0-9a-f]{1,8})$/i.exec(String(text))?.[1]
  if (!digits) return undefined
  const argb = digits.length === 6 ? `ff${digits}` : digits.padStart(8, '0')
  return `#${argb.slice(2)}${argb.slice(0, 2)}`
}

/** @param {unknown} insert @param {Media[]} medias @param {Set<Media>} shown @returns {Node[]} */
function embed(insert, medias, shown) {
  if (typeof insert !== 'object' || insert === null) return []
  const [[kind, value] = ['', '']] = Object.entries(insert)
  if (kind === 'divider') return [divider(String(value))]
  if (kind === 'super-link') return linkCard(parseJson(value))
  const keys = kind === 'image' ? [value] : kind === 'media-group' ? (parseJson(value).mediaKeys ?? []) : []
  const found = keys.flatMap((/** @type {unknown} */ key) => {
    const media = medias.find((one) => key !== '' && (one.key === key || one.path === key))
    return media ?? []
  })
  for (const media of found) shown.add(media)
  return createMediaElements(found)
}

/** @param {unknown} text @returns {Record<string, any>} */
function parseJson(text) {
  try {
    return JSON.parse(String(text)) ?? {}
  } catch {
    return {}
  }
}

/** @param {string} value */
function divider(value) {
  if (value === '' || value === '---' || value === 'hr') return element('hr')
  if (value === '-') return element('hr', { class: 'dashes' })
  return element('div', { class: 'divider' }, value.length > 5 ? value : value.repeat(60))
}

/** @param {Record<string, any>} card @returns {Node[]} */
function linkCard({ url, title, description }) {
  if (!isOpenable(url)) return title ? [element('p', {}, String(title))] : []
  const name = element('b', {}, String(title || url))
  const more = element('small', {}, String(description || new URL(url).host))
  const card = link(String(url), icon('link', 20), element('span', {}, name, more))
  card.className = 'card'
  return [card]
}
