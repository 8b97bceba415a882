import { UnsavedWorkStorage } from './unsaved_work_storage.ts'

/**
 * Stores unfinished work of this page, so that the next page can continue it if this one ends early, for example because a
 * phone closes it.
 */
export class WorkForNextPage {
  readonly #name: string
  #releaseLock = () => {}

  /** The storage name also contains a random id, so that several windows can each store unfinished work of the same `kind`. */
  constructor(kind: string) {
    this.#name = `${kind} ${crypto.randomUUID()}`
    // The page holds this lock until it ends or the work is finished, even if the phone suspends the page for long. Other pages
    // must not touch the work meanwhile.
    const untilEnd = new Promise<void>((resolve) => {
      this.#releaseLock = resolve
    })
    void navigator.locks?.request(this.#name, () => untilEnd)
  }

  /** Stores the current state of the work for the next page. Without `text`, removes what was stored. */
  store(text?: string): void {
    if (text !== undefined) UnsavedWorkStorage.set(this.#name, text)
    else UnsavedWorkStorage.remove(this.#name)
  }

  /** Removes the stored work and releases its lock. Call this when the work is finished or discarded. */
  end(): void {
    UnsavedWorkStorage.remove(this.#name)
    this.#releaseLock()
  }

  /**
   * Passes work that other pages have left to `resume`. Work of a page that is still open is passed when that page ends. If
   * `resume` returns false, the work is kept for the next start.
   */
  static async resumeWork(kind: string, resume: (text: string) => Promise<boolean>): Promise<void> {
    const resumeOne = async (name: string) => {
      const text = UnsavedWorkStorage.get(name)
      if (text !== null && (await resume(text))) UnsavedWorkStorage.remove(name)
    }
    const waitFor = (name: string) =>
      navigator.locks ? navigator.locks.request(name, () => resumeOne(name)) : resumeOne(name)
    await Promise.all(UnsavedWorkStorage.names(`${kind} `).map(waitFor))
  }
}
