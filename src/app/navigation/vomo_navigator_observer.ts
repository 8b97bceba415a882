import { effect, type ReadonlySignal } from '@preact/signals-core'

interface Route {
  readonly name: string | undefined
}

/** Watches pages, dialogs and sheets come and go, and reports each of them to the record of use. */
export class VomoNavigatorObserver {
  #routes: readonly Route[] = []
  readonly dispose: () => void

  constructor(routes: ReadonlySignal<readonly Route[]>, report: (screen: string) => void) {
    const say = (route: Route | undefined) => route?.name ?? 'null'
    this.dispose = effect(() => {
      const [before, after] = [this.#routes, routes.value]
      this.#routes = after
      for (const [index, route] of [...before.entries()].reverse()) {
        if (!after.includes(route)) report(`pop ${say(route)} to ${say(before[index - 1])}`)
      }
      for (const [index, route] of after.entries()) {
        if (!before.includes(route)) report(`push ${say(route)} from ${say(after[index - 1])}`)
      }
    })
  }

  /** The names of all that lies open; what has no name counts with an empty one. */
  get pages(): readonly string[] {
    return this.#routes.map(({ name }) => name ?? '')
  }
}
