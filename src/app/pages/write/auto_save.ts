const rest = 1000

/** Saves when the hand rests, and at once when the diary is put away: a page in the background may never wake up. */
export class AutoSave {
  readonly #save: () => void
  #timer: ReturnType<typeof setTimeout> | undefined

  constructor(save: () => void) {
    this.#save = save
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
    window.addEventListener('beforeunload', saveNow, options)
    return () => {
      clearTimeout(this.#timer)
      done.abort()
    }
  }
}
