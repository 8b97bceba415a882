import { trackDrag } from '#app/layers/track_drag.ts'

export type PullEdge = 'above' | 'below'

interface OverscrollHandlers {
  /** Returns whether pulling the list beyond this end has an effect. */
  readonly isEnabled: (edge: PullEdge) => boolean
  /** Called while the user pulls the list. `distance` is how far the list moves in px, which is half as far as the finger. */
  readonly onPull: (edge: PullEdge, distance: number) => void
  readonly onRelease: (edge: PullEdge, distance: number) => void
}

const resistance = 0.5

/** Reports when a finger pulls a list beyond its first or last item. Returns a function that ends this. */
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
