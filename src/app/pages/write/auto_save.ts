import { hasPendingMedia } from '#app/device/pending_media.ts'

const rest = 1000
/** Writing without a rest loses no more than this when the phone goes out. */
const longest = 5000
/** A page that the browser itself ends loses no more than a word. */
const untilKept = 200

interface Writer {
  autoSave(): void
  keepUnsaved(): void
  /** Whether somebody who closes the page now loses something that was written. */
  readonly isAtRisk: boolean
}

/** Saves when the hand rests, and at once when the diary is put away: a page in the background may never wake up. */
export class AutoSave {
  readonly #writer: Writer
  #timer: ReturnType<typeof setTimeout> | undefined
  #keeping: ReturnType<typeof setTimeout> | undefined
  /** When the first change was made that nobody has asked to save yet. */
  #since: number | undefined

  constructor(writer: Writer) {
    this.#writer = writer
  }

  soon = (): void => {
    this.#keeping ??= setTimeout(() => {
      this.#keeping = undefined
      this.#writer.keepUnsaved()
    }, untilKept)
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
      if (this.#writer.isAtRisk || hasPendingMedia()) event.preventDefault()
    }
    window.addEventListener('beforeunload', onLeave, options)
    return () => {
      clearTimeout(this.#timer)
      clearTimeout(this.#keeping)
      done.abort()
    }
  }

  readonly #saveNow = (): void => {
    clearTimeout(this.#timer)
    this.#since = undefined
    this.#writer.autoSave()
  }
}
