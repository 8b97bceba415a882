import { createContext, useContext, useEffect } from 'react'
import type { PopGuard } from './layer_stack.ts'
import type { DrawnLayer } from './layers.ts'

interface LayerInfo {
  readonly layer: DrawnLayer
  /** Id of the element whose text is the name of the page or dialog for screen readers. */
  readonly titleId: string
}

export const EnclosingLayerContext = createContext<LayerInfo | undefined>(undefined)

/** Returns the page or dialog in which the calling component is rendered. */
export function useLayer(): LayerInfo {
  const place = useContext(EnclosingLayerContext)
  if (!place) throw new Error('This view lies on no layer')
  return place
}

/** Runs `guard` before the user closes the page or dialog that calls this hook. If `guard` returns false, it stays open. */
export function usePopGuard(guard: PopGuard): void {
  const { guards } = useLayer().layer
  useEffect(() => {
    guards.add(guard)
    return () => void guards.delete(guard)
  }, [guards, guard])
}

/**
 * Stores the value that the user has chosen in this menu and not confirmed yet, or null. A tap on another button of the toolbar
 * confirms it.
 */
export function useUnconfirmedValue(value: unknown): void {
  const { layer } = useLayer()
  useEffect(() => {
    layer.unconfirmedValue = value
  }, [layer, value])
}
