export type PullEdge = 'above' | 'below'

interface Pull {
  /** Whether anything comes of a pull at this edge. */
  readonly isMeant: (edge: PullEdge) => boolean
  /** The finger pulls; the distance is that of the content, which follows it half the way. */
  readonly onPull: (edge: PullEdge, distance: number) => void
  readonly onLetGo: () => void
}

/** A finger that has gone this far has decided on its way. */
const decision = 6
const resistance = 0.5

/**
 * Tells when a finger drags a list beyond its first or its last item. Inside the list the finger scrolls as ever: only
 * what begins at the edge and goes on beyond it is a pull.
 */
export function followPull(surface: HTMLElement, { isMeant, onPull, onLetGo }: Pull): () => void {
  const done = new AbortController()
  let start: { readonly x: number; readonly y: number } | undefined
  let edge: PullEdge | undefined

  const begin = ({ touches: [touch, second] }: TouchEvent) => {
    end()
    start = touch && !second ? { x: touch.clientX, y: touch.clientY } : undefined
  }
  const move = (event: TouchEvent) => {
    const touch = event.touches[0]
    if (!start || !touch) return
    const way = touch.clientY - start.y
    if (!edge) {
      const aside = Math.abs(touch.clientX - start.x)
      if (Math.max(Math.abs(way), aside) < decision) return
      const wanted = way > 0 ? 'above' : 'below'
      if (
        aside >= Math.abs(way) ||
        !event.cancelable ||
        !isMeant(wanted) ||
        !isAtEdge(event, surface, wanted)
      ) {
        start = undefined
        return
      }
      edge = wanted
      start = { x: touch.clientX, y: touch.clientY }
    }
    event.preventDefault()
    const beyond = edge === 'above' ? touch.clientY - start.y : start.y - touch.clientY
    onPull(edge, Math.max(0, beyond * resistance))
  }
  const end = () => {
    start = undefined
    if (!edge) return
    edge = undefined
    onLetGo()
  }
  const { signal } = done
  surface.addEventListener('touchstart', begin, { signal, passive: true })
  surface.addEventListener('touchmove', move, { signal, passive: false })
  surface.addEventListener('touchend', end, { signal })
  surface.addEventListener('touchcancel', end, { signal })
  return () => done.abort()
}

/** Whether nothing under the finger can still be scrolled that way. */
function isAtEdge({ target }: Event, surface: Element, edge: PullEdge): boolean {
  for (
    let element = target as Element | null;
    element && element !== surface;
    element = element.parentElement
  ) {
    const rest = element.scrollHeight - element.clientHeight - element.scrollTop
    const scrolls = ['auto', 'scroll'].includes(getComputedStyle(element).overflowY)
    if (scrolls && (edge === 'above' ? element.scrollTop : rest) > 1) return false
  }
  return true
}
