import type { CoreEvents } from './api.ts'

type Listener = <Name extends keyof CoreEvents>(event: Name, value: CoreEvents[Name]) => void

/** What the services of the core have to say to whichever page is open, without knowing the line to it. */
export class News {
  readonly #listeners = new Set<Listener>()

  say<Name extends keyof CoreEvents>(event: Name, value: CoreEvents[Name]): void {
    for (const listener of this.#listeners) listener(event, value)
  }

  onSaid(listener: Listener): void {
    this.#listeners.add(listener)
  }
}
