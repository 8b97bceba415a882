import { hasPendingMedia } from '#app/device/pending_media.ts'

const saveDelay = 1000
/**
 * Maximum time in ms between two saves while the user types without a pause. If the phone turns off, only the text of this time
 * is lost.
 */
const maxSaveDelay = 5000
/**
 * Delay in ms before changes of an entry are kept in browser storage. If the browser ends the page, only the last word is lost.
 */
const storeDelay = 200

interface Writer {
  autoSave(): void
  storeUnsavedText(): void
  /** Called when the page is closed or reloaded. Stores the unsaved entry as the final state of this page. */
  storeFinalState(): void
  /** Whether the user would lose unsaved text or changes if the page closed now. */
  readonly isAtRisk: boolean
}

/**
 * Saves an entry automatically: when the user pauses, and at once when the page is hidden, because a page in the background may
 * never run again.
 */
export class AutoSave {
  readonly #writer: Writer
  #saveTimer: ReturnType<typeof setTimeout> | undefined
  #storeTimer: ReturnType<typeof setTimeout> | undefined
  /** Time of the first change since the last save began. */
  #firstChangeAt: number | undefined

  constructor(writer: Writer) {
    this.#writer = writer
  }

  schedule = (): void => {
    this.#storeTimer ??= setTimeout(() => {
      this.#storeTimer = undefined
      this.#writer.storeUnsavedText()
    }, storeDelay)
    clearTimeout(this.#saveTimer)
    this.#firstChangeAt ??= performance.now()
    const timeLeft = this.#firstChangeAt + maxSaveDelay - performance.now()
    this.#saveTimer = setTimeout(this.#saveNow, Math.min(saveDelay, Math.max(timeLeft, 0)))
  }

  /** Starts to save the entry when the page is hidden or closed. Returns a function that stops this. */
  listen(): () => void {
    const controller = new AbortController()
    const options = { signal: controller.signal }
    document.addEventListener('visibilitychange', () => document.hidden && this.#saveNow(), options)
    // Saves at `beforeunload`, which comes before the page ends. After that, nothing can be sent to the core any more.
    const onLeave = (event: Event) => {
      this.#saveNow()
      if (this.#writer.isAtRisk || hasPendingMedia()) event.preventDefault()
    }
    window.addEventListener('beforeunload', onLeave, options)
    window.addEventListener('pagehide', () => this.#writer.storeFinalState(), options)
    return () => {
      clearTimeout(this.#saveTimer)
      clearTimeout(this.#storeTimer)
      controller.abort()
    }
  }

  readonly #saveNow = (): void => {
    clearTimeout(this.#saveTimer)
    this.#firstChangeAt = undefined
    this.#writer.autoSave()
  }
}
