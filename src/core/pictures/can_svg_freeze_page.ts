import { createReadStream } from 'node:fs'
import { Parser } from 'htmlparser2'

/** Maximum number of repeated elements in an SVG that a browser can draw without a noticeable delay. */
const maxRepeatedElements = 100_000

/** An element of an SVG and its content. If it has an id, it can be shown again elsewhere in the drawing. */
interface Part {
  /** 1 for an element that is drawn, 0 for a gradient and its colors. */
  readonly count: number
  readonly parts: Part[]
  /** References by which this element shows other parts of the SVG again. */
  readonly references: Reference[]
}

interface Reference {
  readonly id: string
  /**
   * Whether the reference counts for each element inside, as with a pattern that fills a group. Each of them then shows the
   * part again.
   */
  readonly isInherited: boolean
}

/**
 * Whether an SVG would block the page when it is shown. An SVG can repeat its own parts: 25 lines that each show the previous one
 * twice result in 33 million elements.
 */
export async function canSvgFreezePage(file: string): Promise<boolean> {
  if (!/\.svgz?$/i.test(file)) return false
  const partsById = new Map<string, Part>()
  const partsBySelector = new Map<string, Part[]>()
  const root: Part = { count: 0, parts: [], references: [] }
  const openParts = [root]
  let elementCount = 0
  let hasEmbeddedSvg = false
  let isInStyleSheet = false
  let styleSheet = ''
  const parser = new Parser(
    {
      onopentag(name, attributes) {
        const { id, class: classes = '' } = attributes
        const part: Part = { count: /gradient$|^stop$/i.test(name) ? 0 : 1, parts: [], references: [] }
        openParts.at(-1)?.parts.push(part)
        openParts.push(part)
        elementCount += part.count
        isInStyleSheet = name === 'style'
        if (id !== undefined && !partsById.has(id)) partsById.set(id, part)
        for (const selector of ['*', name, `#${id}`, ...classes.split(/\s+/).map((one) => `.${one}`)]) {
          const selected = partsBySelector.get(selector)
          if (selected) selected.push(part)
          else partsBySelector.set(selector, [part])
        }
        for (const [attribute, value] of Object.entries(attributes)) {
          // An embedded SVG could repeat its own parts too, so it isn't allowed.
          if (/^\s*data:image\/svg/i.test(value)) hasEmbeddedSvg = true
          const link = value.trim()
          if (link.startsWith('#')) part.references.push({ id: link.slice(1), isInherited: false })
          for (const reference of referencesIn(`${attribute}:${value}`)) part.references.push(reference)
        }
      },
      ontext(text) {
        if (isInStyleSheet) styleSheet += text
      },
      onclosetag() {
        isInStyleSheet = false
        openParts.pop()
      },
    },
    { xmlMode: true },
  )
  for await (const chunk of createReadStream(file, 'utf8')) parser.write(chunk)
  parser.end()
  let styledCount = 0
  for (const rule of styleSheet.split('}')) {
    const [declarations = '', selectors = ''] = rule.split('{').reverse()
    const references = referencesIn(declarations)
    if (references.length === 0) continue
    for (const selector of new Set(selectors.match(/[.#]?[\w-]+|[*:[]/g))) {
      // A condition in a CSS selector, such as `:first-child` or `[width]`, counts as if all elements met it.
      const selected = partsBySelector.get(/[:[]/.test(selector) ? '*' : selector) ?? []
      styledCount += selected.length * references.length
      if (styledCount > 10 * maxRepeatedElements) return true
      for (const part of selected) for (const reference of references) part.references.push(reference)
    }
  }
  return hasEmbeddedSvg || countDrawnElements(root, partsById) - elementCount > maxRepeatedElements
}

/** Returns the references in style declarations, such as `fill: url(#waves)`. */
function referencesIn(declarations: string): Reference[] {
  const addresses = /((?:clip-path|mask|filter)\s*:\s*)?url\(\s*["']?#([^()"']+)/g
  return [...declarations.matchAll(addresses)].map(([, isOwn, id = '']) => ({
    id: id.trim(),
    isInherited: !isOwn,
  }))
}

/** Returns how many elements a browser draws for a part of an SVG. A part that contains itself is counted once. */
function countDrawnElements(
  part: Part,
  partsById: ReadonlyMap<string, Part>,
  known = new Map<Part, number>(),
): number {
  const counted = known.get(part)
  if (counted !== undefined) return counted
  known.set(part, 0)
  let total = part.count
  let factor = 1
  for (const one of part.parts) total += countDrawnElements(one, partsById, known)
  for (const { id, isInherited } of part.references) {
    const shown = partsById.get(id)
    const count = shown ? countDrawnElements(shown, partsById, known) : 0
    if (isInherited) factor += count
    else total += count
  }
  known.set(part, total * factor)
  return total * factor
}
