import type { CoreEvents } from './api.ts'

type Listener = <Name extends keyof CoreEvents>(event: Name, value: CoreEvents[Name]) => void

/** Passes events from the services of the core to the open page, so that the services don't depend on the connection. */
export class PageEventBus {
  readonly #listeners = new Set<Listener>()

  emit<Name extends keyof CoreEvents>(event: Name, value: CoreEvents[Name]): void {
    for (const listener of this.#listeners) listener(event, value)
  }

  onEvent(listener: Listener): void {
    this.#listeners.add(listener)
  }
}
