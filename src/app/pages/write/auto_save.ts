const rest = 1000

/** Saves when the hand rests, and at once when the diary is put away: a page in the background may never wake up. */
export class AutoSave {
  readonly #save: () => void
  readonly #isAtRisk: () => boolean
  #timer: ReturnType<typeof setTimeout> | undefined

  /** `isAtRisk` tells whether somebody who closes the page now loses something. */
  constructor(save: () => void, isAtRisk: () => boolean) {
    this.#save = save
    this.#isAtRisk = isAtRisk
  }

  soon = (): void => {
    clearTimeout(this.#timer)
    this.#timer = setTimeout(this.#save, rest)
  }

  /** Answers the function that ends it. */
  listen(): () => void {
    const done = new AbortController()
    const options = { signal: done.signal }
    const saveNow = () => {
      clearTimeout(this.#timer)
      this.#save()
    }
    document.addEventListener('visibilitychange', () => document.hidden && saveNow(), options)
    // Earlier than the page's end, when nothing can be sent any more.
    const onLeave = (event: Event) => {
      saveNow()
      if (this.#isAtRisk()) event.preventDefault()
    }
    window.addEventListener('beforeunload', onLeave, options)
    return () => {
      clearTimeout(this.#timer)
      done.abort()
    }
  }
}
