import { UnsavedStorage } from './unsaved_storage.ts'

/**
 * Stores unfinished work of this page, so that the next page can continue it if this one ends early, for example because a
 * phone closes it.
 */
export class ResumableWork {
  readonly #name: string
  #releaseLock = () => {}

  /** The name also contains a random id, so that several windows can each store unfinished work of the same `kind`. */
  constructor(kind: string) {
    this.#name = `${kind} ${crypto.randomUUID()}`
    // The page holds this lock while it lives, even if the phone suspends it for long. Other pages must not touch its work
    // meanwhile.
    const untilEnd = new Promise<void>((resolve) => {
      this.#releaseLock = resolve
    })
    void navigator.locks?.request(this.#name, () => untilEnd)
  }

  /** Stores the current state. Without `text`, nothing is stored for the next page yet. */
  store(text?: string): void {
    if (text !== undefined) UnsavedStorage.set(this.#name, text)
    else UnsavedStorage.remove(this.#name)
  }

  /** Call this when the work is finished or discarded. */
  end(): void {
    UnsavedStorage.remove(this.#name)
    this.#releaseLock()
  }

  /**
   * Passes work that other pages have left to `resume`. For pages that are still open, it waits until they end. If `resume`
   * returns false, the work is kept for the next start.
   */
  static async resumeWork(kind: string, resume: (text: string) => Promise<boolean>): Promise<void> {
    const resumeOne = async (name: string) => {
      const text = UnsavedStorage.get(name)
      if (text !== null && (await resume(text))) UnsavedStorage.remove(name)
    }
    const waitFor = (name: string) =>
      navigator.locks ? navigator.locks.request(name, () => resumeOne(name)) : resumeOne(name)
    await Promise.all(UnsavedStorage.names(`${kind} `).map(waitFor))
  }
}
