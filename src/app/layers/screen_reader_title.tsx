import { useLayer } from './layer_context.ts'

/**
 * Invisible title that names a sheet for screen readers. If a sheet has a visible title, give that element the layer's
 * `titleId` instead.
 */
export function ScreenReaderTitle({ text }: { readonly text: string }) {
  return (
    <span id={useLayer().titleId} hidden>
      {text}
    </span>
  )
}
