const ownLines = 'p, div, li, br, h1, h2, h3, h4, h5, h6, pre, blockquote, dd, dt'

/** A document has no tables: each row comes in as a line with tabs, as spreadsheets write it, too. */
export function tablesToLines(page: Document): void {
  for (const table of page.querySelectorAll('table'))
    if (isOfData(table)) table.replaceWith(...(table.caption ? [table.caption] : []), ...linesOf(table))
}

/** Mails and older pages use tables only to put things beside one another. */
function isOfData(table: HTMLTableElement): boolean {
  const rows = Array.from(table.rows, ({ cells }) => [...cells])
  const hasSeveral = (cells: readonly Element[]) => cells.filter(hasWords).length > 1
  const isOneLine = (cell: Element) => cell.querySelectorAll(ownLines).length < 2
  return !table.querySelector('table') && rows.filter(hasSeveral).length > 1 && rows.flat().every(isOneLine)
}

const hasWords = ({ textContent }: Element) => textContent.trim() !== ''

function linesOf({ rows, ownerDocument: page }: HTMLTableElement): HTMLElement[] {
  return Array.from(rows, (row) => {
    const cells = [...row.cells]
    const filled = cells.slice(0, cells.findLastIndex(hasWords) + 1)
    const line = page.createElement('p')
    for (const [index, cell] of filled.entries()) {
      if (index > 0) line.append(preserveSpaces('\t', page))
      line.append(wordsOf(cell, page))
    }
    return line
  })
}

function wordsOf(cell: HTMLElement, page: Document): HTMLElement {
  const words = page.createElement(cell.tagName === 'TH' ? 'b' : 'span')
  words.style.cssText = cell.style.cssText
  words.append(...cell.childNodes)
  for (const own of words.querySelectorAll(ownLines)) own.replaceWith(...own.childNodes)
  const texts = textsIn(words)
  const first = texts.find(({ data }) => data.trim())
  const last = texts.findLast(({ data }) => data.trim())
  if (first) first.data = first.data.trimStart()
  if (last) last.data = last.data.trimEnd()
  return words
}

export function textsIn(element: Element): Text[] {
  const texts: Text[] = []
  const all = element.ownerDocument.createTreeWalker(element, NodeFilter.SHOW_TEXT)
  while (all.nextNode()) texts.push(all.currentNode as Text)
  return texts
}

/** Blanks that are more than a gap between two words. */
export function preserveSpaces(blanks: string, page: Document): HTMLElement {
  const element = page.createElement('span')
  element.style.whiteSpace = 'pre'
  element.append(blanks)
  return element
}
