import { isField } from './text_field.ts'

interface Drag {
  /** The way that counts as forwards. A wheel turns both ways along it. */
  readonly way: keyof typeof ways
  /** The surface is made to be turned: it follows both ways, and no other movement is meant for it. */
  readonly isWheel?: boolean
  /** The mouse selects text here, and drags nothing. */
  readonly isForFingersOnly?: boolean
  /** Whether a finger that comes down here may begin to drag. */
  readonly mayBegin?: (event: { readonly clientX: number; readonly clientY: number }) => boolean
  /** The finger has come down. */
  readonly onStart?: () => void
  readonly onMove: (distance: number) => void
  /** The speed is in pixels per millisecond. A wheel is let go also by a finger that did not move. */
  readonly onEnd: (distance: number, speed: number) => void
}

const ways = {
  right: { axis: 'x', sign: 1 },
  left: { axis: 'x', sign: -1 },
  down: { axis: 'y', sign: 1 },
  up: { axis: 'y', sign: -1 },
} as const

interface Point {
  readonly x: number
  readonly y: number
  readonly time: number
}

/** The last of the way tells the speed, and a finger that rested on it has none. */
const flickTime = 100
/** No tap is quite still, and the first pixels of a way do not tell where it leads. On a wheel nothing else is meant. */
const unsteadiness = 6
const unsteadinessOnWheel = 3

/**
 * Lets a finger or the mouse drag a surface away, or turn a wheel. What begins in a field belongs to the
 * field. Whatever inside a surface can still be scrolled that way is scrolled instead, and whoever draws with the finger
 * says so to us as to the browser: by `touch-action`.
 */
export function followFinger(surface: HTMLElement, drag: Drag): () => void {
  const done = new AbortController()
  const { signal } = done
  const { axis, sign } = ways[drag.way]
  const distance = (from: Point, to: Point) => sign * (to[axis] - from[axis])
  let start: (Point & { readonly target: Element }) | undefined
  let drags = false
  let trace: Point[] = []

  const begin = (target: EventTarget | null, x: number, y: number, time: number) => {
    drags = false
    start = undefined
    if (!(target instanceof Element) || isField(target)) return
    if (drag.mayBegin?.({ clientX: x, clientY: y }) === false) return
    start = { x, y, time, target }
    trace = [start]
    drag.onStart?.()
  }

  /** Answers whether this movement is ours. */
  const move = (point: Point): boolean => {
    if (!start) return false
    if (!drags) {
      const along = distance(start, point)
      const across = axis === 'x' ? point.y - start.y : point.x - start.x
      const way = drag.isWheel ? Math.abs(along) : Math.max(Math.abs(along), Math.abs(across))
      if (way < (drag.isWheel ? unsteadinessOnWheel : unsteadiness)) return false
      if (!drag.isWheel && (along <= Math.abs(across) || !isFree(start.target, surface, drag.way))) {
        start = undefined
        return false
      }
      drags = true
      // From here on, so that a surface does not jump to the finger. A wheel has a way of a few pixels to make up for.
      if (!drag.isWheel) start = { ...start, ...point }
    }
    trace = [...trace.filter(({ time }) => point.time - time <= flickTime), point]
    drag.onMove(distance(start, point))
    return true
  }

  const end = (time: number) => {
    const begun = (drags || drag.isWheel) && start
    drags = false
    start = undefined
    const [first, last] = [trace[0], trace.at(-1)]
    if (!begun || !first || !last) return
    const rested = time - last.time > flickTime || last.time === first.time
    const speed = rested ? 0 : distance(first, last) / (last.time - first.time)
    drag.onEnd(distance(begun, last), speed)
  }

  surface.addEventListener(
    'touchstart',
    ({ target, touches: [touch, second], timeStamp }) => {
      if (!touch || second) return end(timeStamp)
      begin(target, touch.clientX, touch.clientY, timeStamp)
      if (!start) return
      const lifted = new AbortController()
      const during = { signal: AbortSignal.any([signal, lifted.signal]), passive: false }
      const onMove = (event: TouchEvent) => {
        const touch = event.touches[0]
        if (!touch) return
        const isOurs = move({ x: touch.clientX, y: touch.clientY, time: event.timeStamp })
        if (isOurs && event.cancelable) event.preventDefault()
      }
      const onUp = ({ timeStamp }: TouchEvent) => {
        lifted.abort()
        end(timeStamp)
      }
      // All that a finger does is told to what it came down on, even if that has left the page since.
      const touched = target as HTMLElement
      touched.addEventListener('touchmove', onMove, during)
      touched.addEventListener('touchend', onUp, during)
      touched.addEventListener('touchcancel', onUp, during)
    },
    { signal, passive: true },
  )
  // Browsers want to know beforehand where a movement may be taken from them.
  surface.addEventListener('touchmove', () => {}, { signal, passive: false })

  surface.addEventListener(
    'pointerdown',
    (event) => {
      if (event.pointerType === 'touch' || event.button !== 0 || drag.isForFingersOnly) return
      begin(event.target, event.clientX, event.clientY, event.timeStamp)
      if (!start) return
      const released = new AbortController()
      const during = { signal: AbortSignal.any([signal, released.signal]) }
      const onMove = ({ clientX: x, clientY: y, timeStamp: time }: PointerEvent) => {
        if (move({ x, y, time })) getSelection()?.removeAllRanges()
      }
      const onUp = ({ timeStamp }: PointerEvent) => {
        released.abort()
        if (drags) swallowClick()
        end(timeStamp)
      }
      window.addEventListener('pointermove', onMove, during)
      window.addEventListener('pointerup', onUp, during)
      window.addEventListener('pointercancel', onUp, during)
    },
    { signal },
  )
  return () => {
    done.abort()
    if (drags) drag.onEnd(0, 0)
  }
}

/** A mouse that dragged still clicks on what it began on. */
function swallowClick(): void {
  const clicked = new AbortController()
  window.addEventListener('click', (event) => event.stopPropagation(), {
    capture: true,
    signal: clicked.signal,
  })
  setTimeout(() => clicked.abort())
}

/** Whether nothing between the finger and the surface wants this movement for itself. */
function isFree(target: Element, surface: Element, way: Drag['way']): boolean {
  for (let element: Element | null = target; element; element = element.parentElement) {
    const { touchAction, overflowY } = getComputedStyle(element)
    const pan = `pan-${ways[way].axis}`
    if (!['auto', 'manipulation'].includes(touchAction) && !touchAction.includes(pan)) return false
    const { scrollTop, scrollHeight, clientHeight } = element
    const scrolls = ['auto', 'scroll'].includes(overflowY)
    const left = {
      // At its edge a page comes before everything on it.
      right: 0,
      left: 0,
      down: scrollTop,
      // Who reads on to the end of a list pushes once more there, and means no farewell.
      up: scrolls ? scrollHeight - clientHeight : 0,
    }
    // Places in a list may lie between two pixels.
    if (left[way] >= 1) return false
    if (element === surface) return true
  }
  return false
}
