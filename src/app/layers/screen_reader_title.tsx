import { useLayer } from './layer_context.ts'

/** Says what a sheet is to those who can't see it. One with a title in sight gives that the layer's `titleId` instead. */
export function ScreenReaderTitle({ text }: { readonly text: string }) {
  return (
    <span id={useLayer().titleId} hidden>
      {text}
    </span>
  )
}
