import { createContext, useCallback, useContext, useLayoutEffect, useRef, useSyncExternalStore } from 'react'
import { EnclosingLayerContext } from '#app/layers/layer_context.ts'
import type { NotifierProvider, Provider } from './provider.ts'
import type { ProviderContainer } from './provider_container.ts'

const Container = createContext<ProviderContainer | undefined>(undefined)

/** Provides the provider container to the components inside. */
export const ProviderScope = Container

export function useContainer(): ProviderContainer {
  const container = useContext(Container)
  if (!container) throw new Error('There is no ProviderScope around this view')
  return container
}

/**
 * Keeps a provider's holder alive from React's layout effects on. React's own subscription only starts after painting, and an
 * unwatched holder would be disposed by then.
 */
function useKeepAlive(provider: Provider<unknown>): ProviderContainer {
  const container = useContainer()
  useLayoutEffect(() => container.find(provider).keep(), [container, provider])
  return container
}

const subscribeToNothing = () => () => {}

export function useNotifier<S, N>(provider: NotifierProvider<S, N>): N {
  const container = useKeepAlive(provider)
  return useSyncExternalStore(subscribeToNothing, () => container.notifier(provider))
}

/** Returns the value, or the part of it that `select` returns. The component renders again only when that changes. */
export function useWatch<T>(provider: Provider<T>): T
export function useWatch<T, S>(provider: Provider<T>, select: (value: T) => S): S
export function useWatch<T>(
  provider: Provider<T>,
  select: (value: T) => unknown = (value) => value,
): unknown {
  const container = useKeepAlive(provider)
  const isUpToDate = useRef<(value: T) => boolean>(undefined)
  const layer = useContext(EnclosingLayerContext)?.layer
  const subscribe = useCallback(
    (redraw: () => void) => {
      // A closed page doesn't change during its exit animation, whatever happens to the data.
      const redrawIfOpen = () => layer?.isClosed || redraw()
      const listener = (value: T) => {
        if (!isUpToDate.current?.(value)) redrawIfOpen()
      }
      return container.listen(provider, listener, { onError: redrawIfOpen })
    },
    [container, provider, layer],
  )
  const part = select(useSyncExternalStore(subscribe, () => container.read(provider)))
  useLayoutEffect(() => {
    isUpToDate.current = (value) => {
      try {
        return Object.is(part, select(value))
      } catch {
        // `select` can fail because the data has been removed. Usually the component is removed too. If not, rendering it again
        // reports the error.
        return false
      }
    }
  })
  return part
}
