import { type RefObject, useLayoutEffect } from 'react'

const margin = 10

/**
 * Puts a bubble beside what it belongs to: above it, or below where there is more room. It stays there when the phone's
 * keyboard comes or goes.
 */
export function usePopoverPosition(
  bubble: RefObject<HTMLElement | null>,
  anchor: HTMLElement | undefined,
): void {
  useLayoutEffect(() => {
    const element = bubble.current
    const room = element?.parentElement
    if (!element || !room || !anchor) return
    const place = () => {
      const around = room.getBoundingClientRect()
      const { left, top, bottom, width } = anchor.getBoundingClientRect()
      const middle = left + width / 2 - around.left
      const isAbove = top - around.top > around.bottom - bottom
      const space = isAbove ? top - around.top : around.bottom - bottom
      const half = element.offsetWidth / 2
      const x = Math.max(margin, Math.min(middle - half, around.width - margin - half * 2))
      element.dataset.above = String(isAbove)
      element.style.left = `${x}px`
      element.style.top = isAbove ? 'auto' : `${bottom - around.top}px`
      element.style.bottom = isAbove ? `${around.bottom - top}px` : 'auto'
      element.style.maxHeight = `${space - margin * 2}px`
      element.style.setProperty('--tip', `${middle - x}px`)
    }
    const observer = new ResizeObserver(place)
    observer.observe(room)
    observer.observe(element)
    return () => observer.disconnect()
  }, [bubble, anchor])
}
