import { tapTolerance } from '#app/layers/taps.ts'

export const longPressDelay = 400

/** Tells when a finger begins to rest on the element, and when it lets go. Answers how to stop listening. */
export function onLongPress(element: HTMLElement, begin: () => void, end: () => void): () => void {
  const over = new AbortController()
  const options = { signal: over.signal }
  let timer: ReturnType<typeof setTimeout> | undefined
  let isHeld = false
  let start = { x: 0, y: 0 }
  const release = () => {
    clearTimeout(timer)
    if (isHeld) end()
    isHeld = false
  }
  const press = ({ clientX: x, clientY: y, isPrimary }: PointerEvent) => {
    // Two fingers don't rest, they zoom.
    release()
    if (!isPrimary) return
    start = { x, y }
    timer = setTimeout(() => {
      isHeld = true
      begin()
    }, longPressDelay)
  }
  const move = ({ clientX, clientY, isPrimary }: PointerEvent) => {
    if (isPrimary && Math.hypot(clientX - start.x, clientY - start.y) > tapTolerance) clearTimeout(timer)
  }
  element.addEventListener('pointerdown', press, options)
  element.addEventListener('contextmenu', (event) => event.preventDefault(), options)
  window.addEventListener('pointermove', move, options)
  window.addEventListener('pointerup', release, options)
  window.addEventListener('pointercancel', release, options)
  return () => {
    clearTimeout(timer)
    over.abort()
  }
}
