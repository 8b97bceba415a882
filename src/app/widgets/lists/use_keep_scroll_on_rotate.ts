import type { Virtualizer } from '@tanstack/react-virtual'
import { type RefObject, useEffect } from 'react'

/** Until then what the turn has brought into sight is measured. */
const framesToSettle = 3

/**
 * Turned, a phone gives each item another height. The words at the top stay there all the same: the list remembers how
 * far down the item one reads.
 */
export function useKeepScrollOnRotate(
  scroller: RefObject<HTMLDivElement | null>,
  list: Virtualizer<HTMLDivElement, Element>,
): void {
  useEffect(() => {
    const element = scroller.current
    if (!element) return
    let width = element.clientWidth
    let place = { index: 0, share: 0 }
    let frame = 0

    const remember = () => {
      const item = frame === 0 && list.getVirtualItemForOffset(element.scrollTop)
      if (item) place = { index: item.index, share: (element.scrollTop - item.start) / item.size }
    }
    const returnTo = (framesLeft: number) => {
      const item = list.measurementsCache[place.index]
      if (item && element.scrollTop > 0) element.scrollTop = item.start + place.share * item.size
      frame = framesLeft > 0 ? requestAnimationFrame(() => returnTo(framesLeft - 1)) : 0
    }
    const watch = new ResizeObserver(() => {
      if (element.clientWidth === width) return
      width = element.clientWidth
      cancelAnimationFrame(frame)
      frame = requestAnimationFrame(() => returnTo(framesToSettle))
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
