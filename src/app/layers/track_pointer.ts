/** Position of a finger or the mouse in px, and the time in ms. */
export interface Point {
  readonly x: number
  readonly y: number
  readonly time: number
}

interface Press {
  /** Called when a finger or the mouse button is pressed. Returns whether to track its movements until it is lifted. */
  readonly onDown: (point: Point, target: EventTarget | null) => boolean
  /**
   * Called when the finger or mouse moves. Returns whether the movement was used. The browser then neither scrolls nor selects
   * text.
   */
  readonly onMove: (point: Point) => boolean
  readonly onUp: (time: number) => void
}

/**
 * Reports the movements of a finger that has touched the surface, even after it has left the surface. A second finger ends the
 * tracking.
 */
export function trackTouch(surface: HTMLElement, press: Press, signal: AbortSignal): void {
  const begin = ({ target, touches: [touch, second], timeStamp }: TouchEvent) => {
    if (!touch || second) return press.onUp(timeStamp)
    if (!press.onDown({ x: touch.clientX, y: touch.clientY, time: timeStamp }, target)) return
    const upController = new AbortController()
    const options = { signal: AbortSignal.any([signal, upController.signal]), passive: false }
    const onMove = (event: TouchEvent) => {
      const touch = event.touches[0]
      if (!touch) return
      const wasUsed = press.onMove({ x: touch.clientX, y: touch.clientY, time: event.timeStamp })
      if (wasUsed && event.cancelable) event.preventDefault()
    }
    const onUp = ({ timeStamp }: TouchEvent) => {
      upController.abort()
      press.onUp(timeStamp)
    }
    // Listens on the touched element, because touch events go there even if it was removed from the page since.
    const touched = target as HTMLElement
    touched.addEventListener('touchmove', onMove, options)
    touched.addEventListener('touchend', onUp, options)
    touched.addEventListener('touchcancel', onUp, options)
  }
  surface.addEventListener('touchstart', begin, { signal, passive: true })
  // An empty listener tells the browser in advance that the page may prevent scrolling here.
  surface.addEventListener('touchmove', () => {}, { signal, passive: false })
}

/** Reports the movements of the mouse after its main button was pressed on the surface, even after it has left the surface. */
export function trackMouse(surface: HTMLElement, press: Press, signal: AbortSignal): void {
  const begin = (event: PointerEvent) => {
    if (event.pointerType === 'touch' || event.button !== 0) return
    if (!press.onDown(pointOf(event), event.target)) return
    const upController = new AbortController()
    const options = { signal: AbortSignal.any([signal, upController.signal]) }
    let wasUsed = false
    const onMove = (event: PointerEvent) => {
      if (!press.onMove(pointOf(event))) return
      wasUsed = true
      getSelection()?.removeAllRanges()
    }
    const onUp = ({ timeStamp }: PointerEvent) => {
      upController.abort()
      if (wasUsed) ignoreNextClick()
      press.onUp(timeStamp)
    }
    window.addEventListener('pointermove', onMove, options)
    window.addEventListener('pointerup', onUp, options)
    window.addEventListener('pointercancel', onUp, options)
  }
  surface.addEventListener('pointerdown', begin, { signal })
}

const pointOf = ({ clientX, clientY, timeStamp }: PointerEvent): Point => ({
  x: clientX,
  y: clientY,
  time: timeStamp,
})

/** Stops the click that the browser sends to an element after the mouse has dragged it. */
function ignoreNextClick(): void {
  const abortController = new AbortController()
  window.addEventListener('click', (event) => event.stopPropagation(), {
    capture: true,
    signal: abortController.signal,
  })
  setTimeout(() => abortController.abort())
}
