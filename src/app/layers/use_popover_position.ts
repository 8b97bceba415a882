/*
 * Places an element above or below its anchor through inline styles, measured from the edges of
 * the element's parent. A layout effect observes parent and element; the observer's first report
 * sets the initial position, and later size changes of either repeat the calculation.
 */
import { type RefObject, useLayoutEffect } from 'react'

const margin = 10

/**
 * Positions a popover above its button, or below it if there is more space there. Positions it again when the phone's keyboard
 * opens or closes.
 */
export function usePopoverPosition(
  popover: RefObject<HTMLElement | null>,
  anchor: HTMLElement | undefined,
): void {
  useLayoutEffect(() => {
    const element = popover.current
    const container = element?.parentElement
    if (!element || !container || !anchor) return
    const updatePosition = () => {
      const containerBounds = container.getBoundingClientRect()
      const { left, top, bottom, width } = anchor.getBoundingClientRect()
      const middle = left + width / 2 - containerBounds.left
      const isAbove = top - containerBounds.top > containerBounds.bottom - bottom
      const space = isAbove ? top - containerBounds.top : containerBounds.bottom - bottom
      const half = element.offsetWidth / 2
      // In a container 300 px wide, a 200 px popover around a middle of 280 starts at 90, not 180.
      // If it is too wide for both margins, the left one wins.
      const x = Math.max(margin, Math.min(middle - half, containerBounds.width - margin - half * 2))
      element.dataset.above = String(isAbove)
      element.style.left = `${x}px`
      element.style.top = isAbove ? 'auto' : `${bottom - containerBounds.top}px`
      element.style.bottom = isAbove ? `${containerBounds.bottom - top}px` : 'auto'
      element.style.maxHeight = `${space - margin * 2}px`
      // Still points at the anchor's middle after `x` was limited: 190px in that example.
      element.style.setProperty('--tip', `${middle - x}px`)
    }
    const observer = new ResizeObserver(updatePosition)
    observer.observe(container)
    observer.observe(element)
    return () => observer.disconnect()
  }, [popover, anchor])
}
