import { flushSync } from 'react-dom'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { cssDuration, cssVariable, prefersReducedMotion } from '#app/layers/slide.ts'
import { animateReflow } from '#app/widgets/lists/animate_reflow.ts'
import { sleep } from '#common/time/sleep.ts'
import { decodeThumbnails } from './decode_thumbnails.ts'
import { ParticleCanvas } from './particle_canvas.ts'
import { type CardPicture, rasterizeCard } from './rasterize_card.ts'
import type { Wind } from './wind_patterns.ts'

/** Size of a particle in px, and duration of the whole particle effect in ms. */
const particleSize = 4
const duration = 1000
/**
 * Time in ms until the other cards move into the place of the deleted one. Most particles are gone by then. Earlier, the work
 * for this would stop the particles in the air.
 */
const gapDelay = 800

/** Ways in which the particles fly, in the order of the indexes that the setting "disintegrate_style" stores. */
const winds: readonly Wind[] = ['explode', 'windBlown', 'falling']

let canvas: ParticleCanvas | undefined
/** Pictures of the cards whose menu is open, from which particles can be made at once. */
const preparedPictures = new WeakMap<HTMLElement, CardPicture>()

/**
 * Prepares the particle effect when the menu of an entry's card opens, because the user may delete the entry there. Waits until
 * the menu is in place, so that the menu moves smoothly. If the user deletes the entry before that, the particles appear a
 * little later.
 */
export async function prepareParticles(id: string): Promise<void> {
  const cell = prefersReducedMotion() ? undefined : cellOf(id)
  if (!cell) return
  preparedPictures.delete(cell)
  await Promise.all([decodeThumbnails(cell), sleep(cssDuration('--m-arrive'))])
  if (!cell.checkVisibility({ visibilityProperty: true })) return
  canvas = reuseOrCreateCanvas()
  canvas.prepareSize(pageOf(cell))
  preparedPictures.set(cell, rasterizeCard(cell, particleSize))
}

/**
 * Returns the last canvas if it can still be used, otherwise a new one. Creating a canvas takes longer than the rest of the
 * preparation.
 */
function reuseOrCreateCanvas(): ParticleCanvas {
  if (canvas?.isUsable) return canvas
  const kind = KVHelper.get('disintegrate_style')
  return new ParticleCanvas((typeof kind === 'number' && winds[kind]) || 'windBlown')
}

/**
 * Turns the card of an entry into particles, from the next frame on. Returns a function that calls `remove` and lets the other
 * cards close the gap. Returns undefined if no card is visible or the user prefers reduced motion. The card then disappears
 * without an effect.
 */
export function disintegrate(id: string): ((remove: () => void) => Promise<void>) | undefined {
  const cell = prefersReducedMotion() ? undefined : cellOf(id)
  if (!cell) return undefined
  canvas = reuseOrCreateCanvas()
  const list = listOf(cell)
  const prepared = preparedPictures.get(cell)
  const isCurrent = prepared?.cardTop === cell.getBoundingClientRect().top
  const picture = isCurrent ? prepared : rasterizeCard(cell, particleSize)
  const flight = canvas.flyAway(picture, pageOf(cell), duration)
  cell.style.visibility = 'hidden'
  return async (remove) => {
    await sleep(gapDelay)
    const rows = () => list?.querySelectorAll<HTMLElement>('[data-index]') ?? []
    const timing = { duration: cssDuration('--m-arrive'), easing: cssVariable('--ease-out') }
    animateReflow(rows, () => flushSync(remove), timing)
    // If the page keeps the card's element, the element has to be visible again.
    cell.style.visibility = ''
    await flight
  }
}

const listOf = (cell: HTMLElement) => cell.closest<HTMLElement>('[data-long-list]')

const pageOf = (cell: HTMLElement) => listOf(cell) ?? cell.closest('main') ?? document.body

/** Returns the topmost card of the entry that is on the screen. */
function cellOf(id: string): HTMLElement | undefined {
  const cells = document.querySelectorAll<HTMLElement>(`[data-entry="${CSS.escape(id)}"]`)
  return [...cells].findLast((cell) => {
    const { top, bottom } = cell.getBoundingClientRect()
    return cell.checkVisibility({ visibilityProperty: true }) && bottom > 0 && top < innerHeight
  })
}
