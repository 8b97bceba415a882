import {
  createContext,
  type ReactNode,
  useCallback,
  useContext,
  useEffect,
  useLayoutEffect,
  useMemo,
  useRef,
  useSyncExternalStore,
} from 'react'
import { LayerContext } from '#app/layers/layer_context.ts'
import type { NotifierProvider, Override, Provider } from './provider.ts'
import { ProviderContainer } from './provider_container.ts'

const Container = createContext<ProviderContainer | undefined>(undefined)

type Scope = { readonly container: ProviderContainer } | { readonly overrides: readonly Override[] }

/** Gives a container to the views inside: the diary's own, or a scope of its own with the values that it replaces. */
export function ProviderScope({ children, ...scope }: Scope & { readonly children: ReactNode }) {
  if ('container' in scope) return <Container value={scope.container}>{children}</Container>
  return <NestedScope overrides={scope.overrides}>{children}</NestedScope>
}

function NestedScope({ overrides, children }: { overrides: readonly Override[]; children: ReactNode }) {
  const parent = useContainer()
  const first = useRef(overrides)
  const container = useMemo(() => new ProviderContainer({ parent, overrides: first.current }), [parent])
  useLayoutEffect(() => container.update(overrides), [container, overrides])

  const shown = useRef<ProviderContainer>(undefined)
  useEffect(() => {
    shown.current = container
    return () => {
      shown.current = undefined
      // In development React takes every view away and puts it back at once.
      setTimeout(() => shown.current === container || container.dispose())
    }
  }, [container])
  return <Container value={container}>{children}</Container>
}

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
