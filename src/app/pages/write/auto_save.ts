const rest = 1000
/** Who writes without a rest loses no more than this when the phone goes out. */
const longest = 5000

/** Saves when the hand rests, and at once when the diary is put away: a page in the background may never wake up. */
export class AutoSave {
  readonly #save: () => void
  readonly #isAtRisk: () => boolean
  #timer: ReturnType<typeof setTimeout> | undefined
  /** When the first change was made that nobody has asked to save yet. */
  #since: number | undefined

  /** `isAtRisk` tells whether somebody who closes the page now loses something. */
  constructor(save: () => void, isAtRisk: () => boolean) {
    this.#save = save
    this.#isAtRisk = isAtRisk
  }

  soon = (): void => {
    clearTimeout(this.#timer)
    this.#since ??= performance.now()
    const left = this.#since + longest - performance.now()
    this.#timer = setTimeout(this.#saveNow, Math.min(rest, Math.max(left, 0)))
  }

  /** Answers the function that ends it. */
  listen(): () => void {
    const done = new AbortController()
    const options = { signal: done.signal }
    document.addEventListener('visibilitychange', () => document.hidden && this.#saveNow(), options)
    // Earlier than the page's end, when nothing can be sent any more.
    const onLeave = (event: Event) => {
      this.#saveNow()
      if (this.#isAtRisk()) event.preventDefault()
    }
    window.addEventListener('beforeunload', onLeave, options)
    return () => {
      clearTimeout(this.#timer)
      done.abort()
    }
  }

  readonly #saveNow = (): void => {
    clearTimeout(this.#timer)
    this.#since = undefined
    this.#save()
  }
}
