import { effect, type ReadonlySignal } from '@preact/signals-core'

interface Route {
  readonly name: string | undefined
}

/** Calls `report` for every page, dialog and sheet that opens or closes. Returns a function that ends this. */
export function trackScreenForErrorReports(
  routes: ReadonlySignal<readonly Route[]>,
  report: (screen: string) => void,
): () => void {
  const nameOf = (route: Route | undefined) => route?.name ?? 'null'
  let before: readonly Route[] = []
  return effect(() => {
    const after = routes.value
    for (const [index, route] of [...before.entries()].reverse()) {
      if (!after.includes(route)) report(`pop ${nameOf(route)} to ${nameOf(before[index - 1])}`)
    }
    for (const [index, route] of after.entries()) {
      if (!before.includes(route)) report(`push ${nameOf(route)} from ${nameOf(after[index - 1])}`)
    }
    before = after
  })
}
