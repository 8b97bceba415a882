import { createContext, useContext, useEffect } from 'react'
import type { PopGuard } from './layer_stack.ts'
import type { DrawnLayer } from './layers.ts'

interface LayerInfo {
  readonly layer: DrawnLayer
  /** Id of the element whose text names the layer for screen readers. */
  readonly titleId: string
}

export const LayerContext = createContext<LayerInfo | undefined>(undefined)

/** Returns the layer in which the component is rendered. */
export function useLayer(): LayerInfo {
  const place = useContext(LayerContext)
  if (!place) throw new Error('This view lies on no layer')
  return place
}

/** Runs `guard` before the user leaves this page, dialog or sheet. If it returns false, the layer stays open. */
export function usePopGuard(guard: PopGuard): void {
  const { guards } = useLayer().layer
  useEffect(() => {
    guards.add(guard)
    return () => void guards.delete(guard)
  }, [guards, guard])
}

/** Stores what the user has chosen in this layer and not confirmed yet, or null. A tap on another tool confirms it. */
export function useUnconfirmedValue(value: unknown): void {
  const { layer } = useLayer()
  useEffect(() => {
    layer.unconfirmedValue = value
  }, [layer, value])
}
