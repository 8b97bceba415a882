import { cloneElement, memo, useMemo } from 'react'
import { ErrorBoundary, type ErrorView } from './error_boundary.tsx'
import { useLanguage } from './language.ts'
import { LayerContext } from './layer_context.ts'
import type { DrawnLayer } from './layers.ts'

interface Props {
  readonly layer: DrawnLayer
  readonly titleId: string
  readonly errorView: ErrorView
}

/** A layer's view, drawn again only when it changes itself, or when every text does. */
export const LayerContent = memo(function LayerContent({ layer, titleId, errorView }: Props) {
  useLanguage()
  const place = useMemo(() => ({ layer, titleId }), [layer, titleId])
  return (
    <LayerContext value={place}>
      {/* React passes over an element that it has drawn before, so it gets a fresh one. */}
      <ErrorBoundary errorView={errorView}>{cloneElement(layer.view.content)}</ErrorBoundary>
    </LayerContext>
  )
})
