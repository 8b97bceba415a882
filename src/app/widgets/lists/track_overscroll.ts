import { trackDrag } from '#app/layers/track_drag.ts'

export type PullEdge = 'above' | 'below'

interface OverscrollHandlers {
  /** Whether a pull at this edge has an effect. */
  readonly isEnabled: (edge: PullEdge) => boolean
  /** `distance` is how far the content moves, which is half as far as the finger. */
  readonly onPull: (edge: PullEdge, distance: number) => void
  readonly onRelease: (edge: PullEdge, distance: number) => void
}

const resistance = 0.5

/** Reports when a finger drags a list beyond its first or last item. Returns a function that stops it. */
export function trackOverscroll(
  surface: HTMLElement,
  { isEnabled, onPull, onRelease }: OverscrollHandlers,
): () => void {
  const trackEdge = (edge: PullEdge) =>
    trackDrag(surface, {
      way: edge === 'above' ? 'down' : 'up',
      isForFingersOnly: true,
      beginsAtEnd: true,
      mayBegin: () => isEnabled(edge),
      onMove: (distance) => onPull(edge, Math.max(0, distance * resistance)),
      onEnd: (distance) => onRelease(edge, distance * resistance),
    })
  const stopFunctions = [trackEdge('above'), trackEdge('below')]
  return () => {
    for (const stop of stopFunctions) stop()
  }
}
