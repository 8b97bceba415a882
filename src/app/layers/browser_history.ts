import { effect, type ReadonlySignal } from '@preact/signals-core'
import { now } from '#common/time/clock.ts'

/**
 * Longest time in ms to wait for a step back or forward in the browser's history. If another navigation interrupts the step,
 * there may be no `popstate` event.
 */
const maxNavigationTime = 1000

/** If Back is pressed twice within this time in ms, the second press isn't meant to leave the app. */
const doublePressTime = 500

/** The part of the browser's history that `BrowserHistory` uses. Tests replace it by a fake. */
interface Entries {
  readonly state: unknown
  pushState(state: unknown, unused: string): void
  go(steps: number): void
}

/** The history of this browser tab. Older browsers don't have `navigation`. */
export const tabHistory: Entries = {
  get state() {
    // The tab's first entry belongs to the first page. If the user reloads the page during a step, Chromium gives this entry the
    // state of the one to which the step leads.
    return window.navigation?.currentEntry?.index === 0 ? null : history.state
  },
  pushState: (state, unused) => history.pushState(state, unused),
  go(steps) {
    // `history.go` counts from the entry to which a busy browser is still navigating, so a second step could leave the app.
    const current = window.navigation?.currentEntry
    const target = current && navigation.entries()[Math.max(0, current.index + steps)]
    if (target) navigation.traverseTo(target.key).committed?.catch(() => {})
    else history.go(steps)
  },
}

interface Options {
  readonly entries: Entries
  /** Number of open pages, dialogs and other states that Back can end before it leaves the app. */
  readonly depth: ReadonlySignal<number>
  /** Closes the top page or dialog unless one of its guards refuses. Returns whether it was closed. */
  readonly goBack: () => Promise<boolean>
}

/**
 * Gives each open page or dialog an entry in the browser's history, so that the Back button closes it. A spare entry below them
 * absorbs a hasty second press of Back, which would otherwise leave the app. It is removed a moment after the last one has
 * closed.
 *
 * Navigating in the history takes time, and pages open and close meanwhile. So this class doesn't react to single events: after
 * each event `#sync` compares the current history entry with the one where the browser should be, and takes one step towards
 * it.
 */
export class BrowserHistory {
  readonly dispose: () => void
  readonly #entries: Entries
  readonly #depth: ReadonlySignal<number>
  readonly #goBack: () => Promise<boolean>
  /**
   * Index of the browser's current history entry: 0 is the first page, 1 the spare entry, 2 the first page or dialog that was
   * opened above it.
   */
  #index: number
  /**
   * Highest index of a history entry that this class has added. After Back it is higher than the index of the current entry.
   */
  #lastIndex: number
  /** Index of the history entry to which this class is navigating. Undefined if no navigation is running. */
  #targetIndex: number | undefined
  #navigationStart = 0
  /** Timer that removes the spare history entry a moment after the last dialog or page above the first page has closed. */
  #spareTimer: ReturnType<typeof setTimeout> | undefined
  #isScheduled = false
  /**
   * Whether the user has touched the page since the last Back or Forward. Browsers skip entries that a page adds without a user
   * gesture, so Back would leave the app. A new entry is therefore only added after a touch. Until then, a new page or dialog
   * shares the entry below, and Back closes it all the same.
   */
  #hasUserGesture = false

  constructor({ entries, depth, goBack }: Options) {
    this.#entries = entries
    this.#depth = depth
    this.#goBack = goBack
    // After a reload the browser is still at its old history entry, but only the first page is open.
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

  /** Closes pages and dialogs after the user has gone back in the browser's history. Call this at each `popstate` event. */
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

  /**
   * Updates the browser's history a moment later, so that it doesn't change if a dialog closes and the next one opens at once.
   */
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
