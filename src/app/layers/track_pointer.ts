/** Where a finger is, and when. */
export interface Point {
  readonly x: number
  readonly y: number
  readonly time: number
}

interface Press {
  /** Answers whether anything may come of it. */
  readonly onDown: (point: Point, target: EventTarget | null) => boolean
  /** Answers whether the movement was for us: then the browser neither scrolls by it nor selects words. */
  readonly onMove: (point: Point) => boolean
  readonly onUp: (time: number) => void
}

/** Tells what a finger does that comes down on a surface, wherever it goes from there. A second finger ends it. */
export function trackTouch(surface: HTMLElement, press: Press, signal: AbortSignal): void {
  const begin = ({ target, touches: [touch, second], timeStamp }: TouchEvent) => {
    if (!touch || second) return press.onUp(timeStamp)
    if (!press.onDown({ x: touch.clientX, y: touch.clientY, time: timeStamp }, target)) return
    const lifted = new AbortController()
    const during = { signal: AbortSignal.any([signal, lifted.signal]), passive: false }
    const onMove = (event: TouchEvent) => {
      const touch = event.touches[0]
      if (!touch) return
      const isOurs = press.onMove({ x: touch.clientX, y: touch.clientY, time: event.timeStamp })
      if (isOurs && event.cancelable) event.preventDefault()
    }
    const onUp = ({ timeStamp }: TouchEvent) => {
      lifted.abort()
      press.onUp(timeStamp)
    }
    // All that a finger does is told to what it came down on, even if that has left the page since.
    const touched = target as HTMLElement
    touched.addEventListener('touchmove', onMove, during)
    touched.addEventListener('touchend', onUp, during)
    touched.addEventListener('touchcancel', onUp, during)
  }
  surface.addEventListener('touchstart', begin, { signal, passive: true })
  // Browsers want to know beforehand where a movement may be taken from them.
  surface.addEventListener('touchmove', () => {}, { signal, passive: false })
}

/** The same for the mouse. */
export function trackMouse(surface: HTMLElement, press: Press, signal: AbortSignal): void {
  const begin = (event: PointerEvent) => {
    if (event.pointerType === 'touch' || event.button !== 0) return
    if (!press.onDown(pointOf(event), event.target)) return
    const released = new AbortController()
    const during = { signal: AbortSignal.any([signal, released.signal]) }
    let wasOurs = false
    const onMove = (event: PointerEvent) => {
      if (!press.onMove(pointOf(event))) return
      wasOurs = true
      getSelection()?.removeAllRanges()
    }
    const onUp = ({ timeStamp }: PointerEvent) => {
      released.abort()
      if (wasOurs) swallowClick()
      press.onUp(timeStamp)
    }
    window.addEventListener('pointermove', onMove, during)
    window.addEventListener('pointerup', onUp, during)
    window.addEventListener('pointercancel', onUp, during)
  }
  surface.addEventListener('pointerdown', begin, { signal })
}

const pointOf = ({ clientX, clientY, timeStamp }: PointerEvent): Point => ({
  x: clientX,
  y: clientY,
  time: timeStamp,
})

/** A mouse that dragged still clicks on what it began on. */
function swallowClick(): void {
  const clicked = new AbortController()
  window.addEventListener('click', (event) => event.stopPropagation(), {
    capture: true,
    signal: clicked.signal,
  })
  setTimeout(() => clicked.abort())
}
