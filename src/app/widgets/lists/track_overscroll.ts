import { trackDrag } from '#app/layers/track_drag.ts'

export type PullEdge = 'above' | 'below'

interface Pull {
  /** Whether anything comes of a pull at this edge. */
  readonly isMeant: (edge: PullEdge) => boolean
  /** The finger pulls; the distance is that of the content, which follows it half the way. */
  readonly onPull: (edge: PullEdge, distance: number) => void
  readonly onLetGo: (edge: PullEdge, distance: number) => void
}

const resistance = 0.5

/** Tells when a finger drags a list beyond its first or its last item. Inside the list the finger scrolls as ever. */
export function trackOverscroll(surface: HTMLElement, { isMeant, onPull, onLetGo }: Pull): () => void {
  const follow = (edge: PullEdge) =>
    trackDrag(surface, {
      way: edge === 'above' ? 'down' : 'up',
      isForFingersOnly: true,
      beginsAtEnd: true,
      mayBegin: () => isMeant(edge),
      onMove: (distance) => onPull(edge, Math.max(0, distance * resistance)),
      onEnd: (distance) => onLetGo(edge, distance * resistance),
    })
  const ends = [follow('above'), follow('below')]
  return () => {
    for (const end of ends) end()
  }
}
