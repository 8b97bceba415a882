import { flushSync } from 'react-dom'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { milliseconds, prefersReducedMotion, token } from '#app/layers/slide.ts'
import { animateReflow } from '#app/widgets/lists/animate_reflow.ts'
import { sleep } from '#common/time/sleep.ts'
import { decodeThumbnails } from './decode_thumbnails.ts'
import { ParticleCanvas } from './particle_canvas.ts'
import { rasterizeCard } from './rasterize_card.ts'
import type { Wind } from './wind_patterns.ts'

/** Points, and milliseconds. */
const grain = 4
const flight = 1000
/** The others close up when most of the dust has gone: earlier, their work would stop it in the air. */
const untilGap = 800

/** In the order whose positions "disintegrate_style" stores. */
const kinds: readonly Wind[] = ['explode', 'windBlown', 'falling']

let dust: ParticleCanvas | undefined
/** What cards look like whose menu is open. */
const seen = new WeakMap<HTMLElement, ImageData>()

/**
 * When the menu of an entry's card opens: from it the card may be deleted, and then the dust has to fly at once. Begins when
 * the menu has arrived, so that it slides in smoothly. A finger that is faster only sees the dust a little later.
 */
export async function prepareParticles(id: string): Promise<void> {
  const cell = prefersReducedMotion() ? undefined : cellOf(id)
  if (!cell) return
  seen.delete(cell)
  await Promise.all([decodeThumbnails(cell), sleep(milliseconds('--m-arrive'))])
  if (!cell.checkVisibility({ visibilityProperty: true })) return
  dust = sheetForDust()
  dust.prepareFor(pageOf(cell))
  seen.set(cell, rasterizeCard(cell, grain))
}

/** The last one, or a new one: to make it takes longer than all the rest. */
function sheetForDust(): ParticleCanvas {
  if (dust?.isThere) return dust
  const kind = KVHelper.get('disintegrate_style')
  return new ParticleCanvas((typeof kind === 'number' && kinds[kind]) || 'windBlown')
}

/**
 * Turns the card of an entry to dust, beginning with the next frame, and then lets the others close up around
 * `remove`. Nothing where no card is in sight, or where the person wants less motion: then it just goes.
 */
export function disintegrate(id: string): ((remove: () => void) => Promise<void>) | undefined {
  const cell = prefersReducedMotion() ? undefined : cellOf(id)
  if (!cell) return undefined
  dust = sheetForDust()
  const list = listOf(cell)
  const picture = seen.get(cell) ?? rasterizeCard(cell, grain)
  const flown = dust.fly(picture, cell.getBoundingClientRect(), pageOf(cell), flight)
  cell.style.visibility = 'hidden'
  return async (remove) => {
    await sleep(untilGap)
    const rows = () => list?.querySelectorAll<HTMLElement>('[data-index]') ?? []
    const timing = { duration: milliseconds('--m-arrive'), easing: token('--ease-out') }
    animateReflow(rows, () => flushSync(remove), timing)
    // Where the entry is all that one sees, its page stays and says so.
    cell.style.visibility = ''
    await flown
  }
}

const listOf = (cell: HTMLElement) => cell.closest<HTMLElement>('[data-long-list]')

const pageOf = (cell: HTMLElement) => listOf(cell) ?? cell.closest('main') ?? document.body

/** The card of the entry that lies on top, and on the screen. */
function cellOf(id: string): HTMLElement | undefined {
  const cells = document.querySelectorAll<HTMLElement>(`[data-entry="${CSS.escape(id)}"]`)
  return [...cells].findLast((cell) => {
    const { top, bottom } = cell.getBoundingClientRect()
    return cell.checkVisibility({ visibilityProperty: true }) && bottom > 0 && top < innerHeight
  })
}
