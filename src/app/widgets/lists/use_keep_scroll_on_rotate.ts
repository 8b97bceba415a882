import type { Virtualizer } from '@tanstack/react-virtual'
import { type RefObject, useEffect } from 'react'

/** Number of frames after a rotation of the phone until the newly visible list items are measured. */
const framesToSettle = 3

/**
 * Keeps the text at the top of a list in place when the phone is rotated. That changes the height of every item, so the
 * position is remembered as a fraction of the top item's height.
 */
export function useKeepScrollOnRotate(
  scroller: RefObject<HTMLDivElement | null>,
  list: Virtualizer<HTMLDivElement, Element>,
): void {
  useEffect(() => {
    const element = scroller.current
    if (!element) return
    let width = element.clientWidth
    let anchor = { index: 0, share: 0 }
    let frame = 0

    const remember = () => {
      const item = frame === 0 && list.getVirtualItemForOffset(element.scrollTop)
      if (item) anchor = { index: item.index, share: (element.scrollTop - item.start) / item.size }
    }
    const restore = (framesLeft: number) => {
      const item = list.measurementsCache[anchor.index]
      if (item && element.scrollTop > 0) element.scrollTop = item.start + anchor.share * item.size
      frame = framesLeft > 0 ? requestAnimationFrame(() => restore(framesLeft - 1)) : 0
    }
    const watch = new ResizeObserver(() => {
      if (element.clientWidth === width) return
      width = element.clientWidth
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(() => restore(framesToSettle))
    })
    watch.observe(element)
    element.addEventListener('scroll', remember, { passive: true })
    return () => {
      cancelAnimationFrame(frame)
      watch.disconnect()
      element.removeEventListener('scroll', remember)
    }
  }, [scroller, list])
}
