import { effect, type ReadonlySignal } from '@preact/signals-core'

interface Route {
  readonly name: string | undefined
}

/** Reports every page, dialog and sheet that opens or closes. */
export class VomoNavigatorObserver {
  #routes: readonly Route[] = []
  readonly dispose: () => void

  constructor(routes: ReadonlySignal<readonly Route[]>, report: (screen: string) => void) {
    const nameOf = (route: Route | undefined) => route?.name ?? 'null'
    this.dispose = effect(() => {
      const [before, after] = [this.#routes, routes.value]
      this.#routes = after
      for (const [index, route] of [...before.entries()].reverse()) {
        if (!after.includes(route)) report(`pop ${nameOf(route)} to ${nameOf(before[index - 1])}`)
      }
      for (const [index, route] of after.entries()) {
        if (!before.includes(route)) report(`push ${nameOf(route)} from ${nameOf(after[index - 1])}`)
      }
    })
  }

  /** Names of all open layers. A layer without a name counts as an empty text. */
  get pages(): readonly string[] {
    return this.#routes.map(({ name }) => name ?? '')
  }
}
