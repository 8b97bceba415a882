import { createContext, useCallback, useContext, useLayoutEffect, useRef, useSyncExternalStore } from 'react'
import { LayerContext } from '#app/layers/layer_context.ts'
import type { NotifierProvider, Provider } from './provider.ts'
import type { ProviderContainer } from './provider_container.ts'

const Container = createContext<ProviderContainer | undefined>(undefined)

/** Gives the diary's container to the views inside. */
export const ProviderScope = Container

export function useContainer(): ProviderContainer {
  const container = useContext(Container)
  if (!container) throw new Error('There is no ProviderScope around this view')
  return container
}

/** React subscribes only after it has painted, and by then an unwatched holder would be gone. */
function useKept(provider: Provider<unknown>): ProviderContainer {
  const container = useContainer()
  useLayoutEffect(() => container.find(provider).keep(), [container, provider])
  return container
}

const nothing = () => () => {}

export function useNotifier<S, N>(provider: NotifierProvider<S, N>): N {
  const container = useKept(provider)
  return useSyncExternalStore(nothing, () => container.notifier(provider))
}

/** The value, or the part of it that `select` takes. The view is drawn again when just that changes. */
export function useWatch<T>(provider: Provider<T>): T
export function useWatch<T, S>(provider: Provider<T>, select: (value: T) => S): S
export function useWatch<T>(
  provider: Provider<T>,
  select: (value: T) => unknown = (value) => value,
): unknown {
  const container = useKept(provider)
  const isDrawn = useRef<(value: T) => boolean>(undefined)
  const layer = useContext(LayerContext)?.layer
  const subscribe = useCallback(
    (redraw: () => void) => {
      // A page that has closed slides away as it was, whatever is put back behind it.
      const redrawOpen = () => layer?.isClosed || redraw()
      const listener = (value: T) => {
        if (!isDrawn.current?.(value)) redrawOpen()
      }
      return container.listen(provider, listener, { onError: redrawOpen })
    },
    [container, provider, layer],
  )
  const part = select(useSyncExternalStore(subscribe, () => container.read(provider)))
  useLayoutEffect(() => {
    isDrawn.current = (value) => {
      try {
        return Object.is(part, select(value))
      } catch {
        // What the view shows may be gone, and the view with it. If not, it meets the error when it is drawn.
        return false
      }
    }
  })
  return part
}
