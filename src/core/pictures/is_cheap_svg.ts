import { createReadStream } from 'node:fs'
import { Parser } from 'htmlparser2'

/** So many more elements than are written a browser draws in a moment. */
const mostRepeated = 100_000

/** What can be shown again elsewhere by its id, with all that lies in it. */
class Part {
  /** The elements that no part within this one has. */
  count = 0
  readonly parts: Part[] = []
  /** The ids of what is shown here again. */
  readonly shown: string[] = []
}

/**
 * Whether a drawing may be shown. An SVG can show its own parts again and again: 25 lines that each show the one before
 * twice make 33 million, and the page stands still for good.
 */
export async function isCheapSvg(file: string): Promise<boolean> {
  if (!/\.svg$/i.test(file)) return true
  const named = new Map<string, Part>()
  const whole = new Part()
  const open = [whole]
  let written = 0
  let hidesOther = false
  const parser = new Parser(
    {
      onopentag(_, attributes) {
        const around = open.at(-1) ?? whole
        const part = attributes.id === undefined ? around : new Part()
        if (part !== around) around.parts.push(part)
        if (attributes.id !== undefined && !named.has(attributes.id)) named.set(attributes.id, part)
        open.push(part)
        part.count++
        written++
        for (const value of Object.values(attributes)) {
          // A drawing within the drawing could do the same.
          if (/^\s*data:image\/svg/i.test(value)) hidesOther = true
          for (const [, link, address] of value.matchAll(/^\s*#(.+?)\s*$|url\(\s*["']?#(.+?)["']?\s*\)/g)) {
            part.shown.push(link ?? address ?? '')
          }
        }
      },
      onclosetag: () => void open.pop(),
    },
    { xmlMode: true },
  )
  for await (const piece of createReadStream(file, 'utf8')) parser.write(piece)
  parser.end()
  return !hidesOther && drawnFor(whole, named) - written <= mostRepeated
}

/** How many elements are drawn for a part. What shows itself is drawn once. */
function drawnFor(part: Part, named: ReadonlyMap<string, Part>, known = new Map<Part, number>()): number {
  const counted = known.get(part)
  if (counted !== undefined) return counted
  known.set(part, 0)
  const again = part.shown.flatMap((id) => named.get(id) ?? [])
  const all = [...part.parts, ...again].reduce((sum, one) => sum + drawnFor(one, named, known), part.count)
  known.set(part, all)
  return all
}
