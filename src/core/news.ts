import type { CoreEvents } from './api.ts'

type Listener = <Name extends keyof CoreEvents>(event: Name, value: CoreEvents[Name]) => void

/** Passes events from the services of the core to the open page, so that the services don't depend on the connection. */
export class News {
  readonly #listeners = new Set<Listener>()

  say<Name extends keyof CoreEvents>(event: Name, value: CoreEvents[Name]): void {
    for (const listener of this.#listeners) listener(event, value)
  }

  onSaid(listener: Listener): void {
    this.#listeners.add(listener)
  }
}
