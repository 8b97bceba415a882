import { tapTolerance } from '#app/layers/double_taps.ts'

export const longPressDelay = 400

/**
 * Calls `begin` when a long press on the element starts, and `end` when the finger is lifted. Returns a function that removes
 * the listeners.
 */
export function onLongPress(element: HTMLElement, begin: () => void, end: () => void): () => void {
  const controller = new AbortController()
  const options = { signal: controller.signal }
  let timer: ReturnType<typeof setTimeout> | undefined
  let isHeld = false
  let start = { x: 0, y: 0 }
  const release = () => {
    clearTimeout(timer)
    if (isHeld) end()
    isHeld = false
  }
  const press = ({ clientX: x, clientY: y, isPrimary }: PointerEvent) => {
    // A second finger means that the user zooms, so it ends the long press.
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
    controller.abort()
  }
}
