import { cloneElement, memo, useMemo } from 'react'
import { ErrorBoundary, type ErrorView } from './error_boundary.tsx'
import { useLanguage } from './language.ts'
import { EnclosingLayerContext } from './layer_context.ts'
import type { DrawnLayer } from './layers.ts'

interface Props {
  readonly layer: DrawnLayer
  readonly titleId: string
  readonly errorView: ErrorView
}

/**
 * Renders the content of a page or dialog, or an error message if that fails. The content is only rendered again when its own
 * state or the language changes.
 */
export const LayerContentBoundary = memo(function LayerContentBoundary({ layer, titleId, errorView }: Props) {
  useLanguage()
  const place = useMemo(() => ({ layer, titleId }), [layer, titleId])
  return (
    <EnclosingLayerContext value={place}>
      {/* React skips an element that it has rendered before. A clone is rendered again. */}
      <ErrorBoundary errorView={errorView}>{cloneElement(layer.view.content)}</ErrorBoundary>
    </EnclosingLayerContext>
  )
})
