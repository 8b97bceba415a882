import { UnsavedStorage } from './unsaved_storage.ts'

/** What the next page has to go on with if this one ends first, as one that a phone closes does. */
export class PageHandover {
  readonly #name: string
  #letGo = () => {}

  /** Under one `kind` several windows may leave something. */
  constructor(kind: string) {
    this.#name = `${kind} ${crypto.randomUUID()}`
    // As long as this page lives it sees to it itself, however long the phone lets it sleep.
    const life = new Promise<void>((resolve) => {
      this.#letGo = resolve
    })
    void navigator.locks?.request(this.#name, () => life)
  }

  /** Left out, there is nothing to go on with just now. */
  keep(text?: string): void {
    if (text !== undefined) UnsavedStorage.keep(this.#name, text)
    else UnsavedStorage.drop(this.#name)
  }

  /** It is done, or given up. */
  end(): void {
    UnsavedStorage.drop(this.#name)
    this.#letGo()
  }

  /**
   * Hands over what other pages have left behind, also those that end only while this one lives. Where `goOn` answers that
   * it isn't done, it waits for the next start.
   */
  static async whenLeft(kind: string, goOn: (text: string) => Promise<boolean>): Promise<void> {
    const handOver = async (name: string) => {
      const text = UnsavedStorage.get(name)
      if (text !== null && (await goOn(text))) UnsavedStorage.drop(name)
    }
    const waitFor = (name: string) =>
      navigator.locks ? navigator.locks.request(name, () => handOver(name)) : handOver(name)
    await Promise.all(UnsavedStorage.names(`${kind} `).map(waitFor))
  }
}
