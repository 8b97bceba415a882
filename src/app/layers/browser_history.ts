import { effect, type ReadonlySignal } from '@preact/signals-core'
import { now } from '#common/time/clock.ts'

/**
 * Longest time in ms that a navigation may take. If Forward or another navigation interrupts it, it may end where it began, and
 * then there is no `popstate`.
 */
const maxNavigationTime = 1000

/** If Back is pressed twice within this time in ms, the second press isn't meant to leave the app. */
const doublePressTime = 500

/** The part of `window.history` that is used here. */
interface Entries {
  readonly state: unknown
  pushState(state: unknown, unused: string): void
  go(steps: number): void
}

interface Options {
  readonly entries: Entries
  /** Number of layers above the first page. */
  readonly depth: ReadonlySignal<number>
  /** Closes the top layer if its guards agree. Returns whether it was closed. */
  readonly goBack: () => Promise<boolean>
}

/**
 * Gives each layer an entry in the browser's history, so that Back closes it. A spare entry below them absorbs a hasty second
 * press of Back, also while the last layer is still saving. It is removed a moment later.
 *
 * Navigating in the history takes time, and layers open and close meanwhile. So this class doesn't react to single events:
 * after each event `#sync` compares the current history entry with the one where the browser should be, and takes one step
 * towards it.
 */
export class BrowserHistory {
  readonly dispose: () => void
  readonly #entries: Entries
  readonly #depth: ReadonlySignal<number>
  readonly #goBack: () => Promise<boolean>
  /** Index of the current history entry: 0 is the first page, 1 the spare entry, 2 the first layer. */
  #index: number
  /** Index of the last entry that this class has added. It may lie ahead of the current one. */
  #lastIndex: number
  /** Index where a navigation that this class has started will end. */
  #targetIndex: number | undefined
  #navigationStart = 0
  /** Runs for a moment after the last layer has closed. The spare entry is kept until then. */
  #spareTimer: ReturnType<typeof setTimeout> | undefined
  #isScheduled = false
  /**
   * Whether the user has touched the page since the last Back or Forward. Browsers skip entries that a page adds without a user
   * gesture, so Back would leave the app. A new entry is therefore only added after a touch. Until then its layer shares the
   * entry below, and Back closes it all the same.
   */
  #hasUserGesture = false

  constructor({ entries, depth, goBack }: Options) {
    this.#entries = entries
    this.#depth = depth
    this.#goBack = goBack
    // After a reload the browser is still at its old entry, but no layer is open any more.
    this.#index = this.#lastIndex = indexIn(entries)
    this.dispose = effect(() => {
      this.#spareTimer =
        depth.value > 0 ? undefined : setTimeout(() => this.#dropSpareEntry(), doublePressTime)
      this.#scheduleSync()
      return () => clearTimeout(this.#spareTimer)
    })
  }

  /** Call this after anything that browsers count as a user gesture: a key, a click, a lifted finger. */
  onUserGesture(): void {
    this.#hasUserGesture = true
    this.#scheduleSync()
  }

  /** Call this at each `popstate`. */
  async onPopState(): Promise<void> {
    const expected = this.#targetIndex ?? this.#index
    this.#targetIndex = undefined
    this.#index = indexIn(this.#entries)
    this.#lastIndex = Math.max(this.#lastIndex, this.#index)
    if (this.#index !== expected) this.#hasUserGesture = false
    for (let step = Math.max(this.#index, 1); step < expected; step++) if (!(await this.#goBack())) break
    this.#scheduleSync()
  }

  #dropSpareEntry(): void {
    this.#spareTimer = undefined
    this.#scheduleSync()
  }

  /** Waits, so that the history doesn't change if a dialog closes and the next one opens at once. */
  #scheduleSync(): void {
    if (this.#isScheduled) return
    this.#isScheduled = true
    setTimeout(() => {
      this.#isScheduled = false
      this.#sync()
    })
  }

  #sync(): void {
    if (this.#targetIndex !== undefined && now() - this.#navigationStart < maxNavigationTime) return
    const depth = this.#depth.value
    const wantedIndex = depth > 0 ? depth + 1 : Math.min(this.#index, this.#spareTimer ? 1 : 0)
    const nextIndex = Math.min(wantedIndex, this.#lastIndex)
    if (nextIndex !== this.#index) {
      this.#targetIndex = nextIndex
      this.#navigationStart = now()
      this.#entries.go(nextIndex - this.#index)
      return
    }
    if (!this.#hasUserGesture) return
    while (this.#index < wantedIndex) {
      this.#entries.pushState({ layers: ++this.#index }, '')
      this.#lastIndex = this.#index
    }
  }
}

function indexIn({ state }: Entries): number {
  const layers = (state as { layers?: unknown } | null)?.layers
  return typeof layers === 'number' ? layers : 0
}
