import { effect, type ReadonlySignal } from '@preact/signals-core'
import { now } from '#common/time/clock.ts'

/** A journey that Forward or another tap crossed may end where it began, and then nothing tells of its end. */
const longestJourney = 1000

/** A second Back so soon means the page that has just closed, and not to leave the diary. */
const secondPress = 500

/** What this needs of `window.history`. */
interface Entries {
  readonly state: unknown
  pushState(state: unknown, unused: string): void
  go(steps: number): void
}

interface Options {
  readonly entries: Entries
  /** How many layers lie on the first page. */
  readonly depth: ReadonlySignal<number>
  /** Closes the uppermost layer, and tells whether it let itself be closed. */
  readonly goBack: () => Promise<boolean>
}

/**
 * Gives each layer an entry in the browser's history, so that Back closes it. A spare entry below them takes the
 * second press of a hasty thumb, and the one while the last layer still saves; it is given back a moment later.
 *
 * Travelling through the history takes its time, and layers open and close meanwhile. So nothing here follows
 * single events: after each of them `#settle` compares where the history stands with where it should stand, and
 * takes one step towards it.
 */
export class BrowserHistory {
  readonly dispose: () => void
  readonly #entries: Entries
  readonly #depth: ReadonlySignal<number>
  readonly #goBack: () => Promise<boolean>
  /** The place of the entry on which the browser stands: 0 is the first page, 1 the spare one, 2 the first layer. */
  #here: number
  /** The place of the last entry of ours, which may lie ahead. */
  #last: number
  /** Where a journey that we began will end. */
  #travelsTo: number | undefined
  #travelsSince = 0
  /** Runs while the first page has only just come to light. */
  #sparing: ReturnType<typeof setTimeout> | undefined
  #planned = false
  /**
   * Browsers pass over entries that a page makes while nobody touches it: Back would leave the diary. So a new
   * entry waits for a touch. Until then its layer shares the entry below, and Back closes it all the same.
   */
  #touched = false

  constructor({ entries, depth, goBack }: Options) {
    this.#entries = entries
    this.#depth = depth
    this.#goBack = goBack
    // After a reload the browser stands where it stood, but no layer is open any more.
    this.#here = this.#last = placeOf(entries)
    this.dispose = effect(() => {
      this.#sparing = depth.value > 0 ? undefined : setTimeout(() => this.#giveSpareBack(), secondPress)
      this.#settleSoon()
      return () => clearTimeout(this.#sparing)
    })
  }

  /** Call it for what browsers count as a touch: a key, a click, a finger that is lifted. */
  touched(): void {
    this.#touched = true
    this.#settleSoon()
  }

  /** Call it for each `popstate`. */
  async arrived(): Promise<void> {
    const expected = this.#travelsTo ?? this.#here
    this.#travelsTo = undefined
    this.#here = placeOf(this.#entries)
    this.#last = Math.max(this.#last, this.#here)
    if (this.#here !== expected) this.#touched = false
    for (let step = Math.max(this.#here, 1); step < expected; step++) if (!(await this.#goBack())) break
    this.#settleSoon()
  }

  #giveSpareBack(): void {
    this.#sparing = undefined
    this.#settleSoon()
  }

  /** Not at once: a dialog whose answer opens the next one leaves the history alone. */
  #settleSoon(): void {
    if (this.#planned) return
    this.#planned = true
    setTimeout(() => {
      this.#planned = false
      this.#settle()
    })
  }

  #settle(): void {
    if (this.#travelsTo !== undefined && now() - this.#travelsSince < longestJourney) return
    const depth = this.#depth.value
    const wanted = depth > 0 ? depth + 1 : Math.min(this.#here, this.#sparing ? 1 : 0)
    const reachable = Math.min(wanted, this.#last)
    if (reachable !== this.#here) {
      this.#travelsTo = reachable
      this.#travelsSince = now()
      this.#entries.go(reachable - this.#here)
      return
    }
    if (!this.#touched) return
    while (this.#here < wanted) {
      this.#entries.pushState({ layers: ++this.#here }, '')
      this.#last = this.#here
    }
  }
}

function placeOf({ state }: Entries): number {
  const layers = (state as { layers?: unknown } | null)?.layers
  return typeof layers === 'number' ? layers : 0
}
