/**
 * Turns tables of a parsed HTML page into paragraphs, changing the page in place. Only a table
 * that looks like data is converted; others keep their markup. Each row gives one paragraph,
 * filled with the contents of its cells, which are moved out of the table rather than copied. The
 * selector below serves twice: to count the lines in a cell, and to unwrap them later.
 */
const lineElements = 'p, div, li, br, h1, h2, h3, h4, h5, h6, pre, blockquote, dd, dt'

/** Documents have no tables: each row becomes a line with tabs between its cells. */
export function tablesToLines(page: Document): void {
  for (const table of page.querySelectorAll('table'))
    if (isDataTable(table)) table.replaceWith(...(table.caption ? [table.caption] : []), ...toLines(table))
}

/** Whether a table contains data. Emails and old web pages also use tables for their layout. */
function isDataTable(table: HTMLTableElement): boolean {
  const rows = Array.from(table.rows, ({ cells }) => [...cells])
  // A single row or a single column doesn't qualify: at least two rows must each have two filled
  // cells.
  const hasSeveralTexts = (cells: readonly Element[]) => cells.filter(hasText).length > 1
  const isOneLine = (cell: Element) => cell.querySelectorAll(lineElements).length < 2
  return (
    !table.querySelector('table') && rows.filter(hasSeveralTexts).length > 1 && rows.flat().every(isOneLine)
  )
}

const hasText = ({ textContent }: Element) => textContent.trim() !== ''

function toLines({ rows, ownerDocument: page }: HTMLTableElement): HTMLElement[] {
  return Array.from(rows, (row) => {
    const cells = [...row.cells]
    // Cuts empty cells at the end only. The cells a, empty, b, empty give a, tab, tab, b. In a row
    // without text the index is -1, so the paragraph stays empty.
    const filled = cells.slice(0, cells.findLastIndex(hasText) + 1)
    const line = page.createElement('p')
    for (const [index, cell] of filled.entries()) {
      if (index > 0) line.append(preserveSpaces('\t', page))
      line.append(cellContent(cell, page))
    }
    return line
  })
}

function cellContent(cell: HTMLElement, page: Document): HTMLElement {
  const content = page.createElement(cell.tagName === 'TH' ? 'b' : 'span')
  content.style.cssText = cell.style.cssText
  content.append(...cell.childNodes)
  // The list is static, so its elements can be replaced while it is walked.
  for (const element of content.querySelectorAll(lineElements)) element.replaceWith(...element.childNodes)
  const texts = textNodesIn(content)
  const first = texts.find(({ data }) => data.trim())
  const last = texts.findLast(({ data }) => data.trim())
  if (first) first.data = first.data.trimStart()
  if (last) last.data = last.data.trimEnd()
  return content
}

export function textNodesIn(element: Element): Text[] {
  const texts: Text[] = []
  const all = element.ownerDocument.createTreeWalker(element, NodeFilter.SHOW_TEXT)
  while (all.nextNode()) texts.push(all.currentNode as Text)
  return texts
}

/** Returns an element in which all spaces are kept. HTML would otherwise collapse them. */
export function preserveSpaces(spaces: string, page: Document): HTMLElement {
  const element = page.createElement('span')
  element.style.whiteSpace = 'pre'
  element.append(spaces)
  return element
}
