import { createReadStream } from 'node:fs'
import { Parser } from 'htmlparser2'

/** Number of repeated elements that a browser can draw without a noticeable delay. */
const maxRepeatedElements = 100_000

/** An element with an id and its content. It can be shown again elsewhere in the drawing. */
class Part {
  /** Number of elements, without those of nested parts. */
  count = 0
  readonly parts: Part[] = []
  /** Ids of the parts that are shown again here. */
  readonly references: string[] = []
}

/**
 * Whether an SVG can be shown safely. An SVG can repeat its own parts: 25 lines that each show the previous one twice result in
 * 33 million elements, which would block the page forever.
 */
export async function isCheapSvg(file: string): Promise<boolean> {
  if (!/\.svg$/i.test(file)) return true
  const partsById = new Map<string, Part>()
  const root = new Part()
  const openParts = [root]
  let elementCount = 0
  let hasEmbeddedSvg = false
  const parser = new Parser(
    {
      onopentag(_, attributes) {
        const parent = openParts.at(-1) ?? root
        const part = attributes.id === undefined ? parent : new Part()
        if (part !== parent) parent.parts.push(part)
        if (attributes.id !== undefined && !partsById.has(attributes.id)) partsById.set(attributes.id, part)
        openParts.push(part)
        part.count++
        elementCount++
        for (const value of Object.values(attributes)) {
          // An embedded SVG could do the same.
          if (/^\s*data:image\/svg/i.test(value)) hasEmbeddedSvg = true
          for (const [, link, address] of value.matchAll(/^\s*#(.+?)\s*$|url\(\s*["']?#(.+?)["']?\s*\)/g)) {
            part.references.push(link ?? address ?? '')
          }
        }
      },
      onclosetag: () => void openParts.pop(),
    },
    { xmlMode: true },
  )
  for await (const chunk of createReadStream(file, 'utf8')) parser.write(chunk)
  parser.end()
  return !hasEmbeddedSvg && countDrawnElements(root, partsById) - elementCount <= maxRepeatedElements
}

/** Returns how many elements are drawn for a part. A part that contains itself is counted once. */
function countDrawnElements(
  part: Part,
  partsById: ReadonlyMap<string, Part>,
  known = new Map<Part, number>(),
): number {
  const counted = known.get(part)
  if (counted !== undefined) return counted
  known.set(part, 0)
  const repeated = part.references.flatMap((id) => partsById.get(id) ?? [])
  const total = [...part.parts, ...repeated].reduce(
    (sum, one) => sum + countDrawnElements(one, partsById, known),
    part.count,
  )
  known.set(part, total)
  return total
}
