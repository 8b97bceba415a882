import { flushSync } from 'react-dom'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { milliseconds, token, wantsLessMotion } from '#app/layers/slide.ts'
import { closeGap } from '#app/widgets/lists/close_gap.ts'
import { sleep } from '#common/time/sleep.ts'
import { Dust } from './dust.ts'
import { readPhotographs } from './small_photographs.ts'
import { smallPicture } from './small_picture.ts'
import type { Wind } from './winds.ts'

/** Points, and milliseconds. */
const grain = 4
const flight = 1000
/** The others close up when most of the dust has gone: earlier, their work would stop it in the air. */
const untilGap = 800

/** In the order whose positions "disintegrate_style" stores. */
const kinds: readonly Wind[] = ['explode', 'windBlown', 'falling']

let dust: Dust | undefined

/** As soon as somebody may delete the card of an entry, such as when its menu opens. Else it only goes later. */
export function prepareDust(id: string): void {
  if (wantsLessMotion()) return
  warmDust()
  const cell = cellOf(id)
  if (cell) void readPhotographs(cell)
}

/** The sheet for the dust takes longer to make than all the rest, so the first one is made while the page rests. */
export function warmDust(): void {
  if (wantsLessMotion() || dust?.isThere) return
  const kind = KVHelper.get('disintegrate_style')
  dust = new Dust((typeof kind === 'number' && kinds[kind]) || 'windBlown')
}

/**
 * Turns the card of an entry to dust, beginning with the next frame, and then lets the others close up around
 * `remove`. Nothing where no card is in sight, or where the person wants less motion: then it just goes.
 */
export function blowAway(id: string): ((remove: () => void) => Promise<void>) | undefined {
  const cell = wantsLessMotion() ? undefined : cellOf(id)
  if (!cell) return undefined
  warmDust()
  const list = cell.closest<HTMLElement>('[data-long-list]')
  const page = list ?? cell.closest('main') ?? document.body
  const flown = dust?.fly(smallPicture(cell, grain), cell.getBoundingClientRect(), page, flight)
  cell.style.visibility = 'hidden'
  return async (remove) => {
    await sleep(untilGap)
    const rows = () => list?.querySelectorAll<HTMLElement>('[data-index]') ?? []
    const timing = { duration: milliseconds('--m-arrive'), easing: token('--ease-out') }
    closeGap(rows, () => flushSync(remove), timing)
    // Where the entry is all that one sees, its page stays and says so.
    cell.style.visibility = ''
    await flown
  }
}

/** The card of the entry that lies on top, and on the screen. */
function cellOf(id: string): HTMLElement | undefined {
  const cells = document.querySelectorAll<HTMLElement>(`[data-entry="${CSS.escape(id)}"]`)
  return [...cells].findLast((cell) => {
    const { top, bottom } = cell.getBoundingClientRect()
    return cell.checkVisibility({ visibilityProperty: true }) && bottom > 0 && top < innerHeight
  })
}
