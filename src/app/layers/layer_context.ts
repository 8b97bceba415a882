import { createContext, useContext, useEffect } from 'react'
import type { PopGuard } from './layer_stack.ts'
import type { DrawnLayer } from './layers.ts'

interface LayerPlace {
  readonly layer: DrawnLayer
  /** The id of the text that names the layer to a screen reader. */
  readonly titleId: string
}

export const LayerContext = createContext<LayerPlace | undefined>(undefined)

/** The layer on which a view lies. */
export function useLayer(): LayerPlace {
  const place = useContext(LayerContext)
  if (!place) throw new Error('This view lies on no layer')
  return place
}

/** Asks before the person leaves this page, dialog or sheet; false keeps it open. */
export function usePopGuard(guard: PopGuard): void {
  const { guards } = useLayer().layer
  useEffect(() => {
    guards.add(guard)
    return () => void guards.delete(guard)
  }, [guards, guard])
}

/** Tells what somebody has set here and not confirmed yet, or null. */
export function useUnconfirmedValue(value: unknown): void {
  const { layer } = useLayer()
  useEffect(() => {
    layer.shown = value
  }, [layer, value])
}
