import { useCallback, useLayoutEffect, useRef, useState } from 'react'
import { prefersReducedMotion } from '#app/layers/slide.ts'

/**
 * Time in ms after the last scroll event until swiped pages count as resting. Not every browser reports the end of scrolling.
 */
const restDelay = 120

interface Options {
  /** Index of the page that is shown. */
  readonly selected: number
  /**
   * Identifies the shown page. If only its index changes, because other pages were added or removed, it stays visible without
   * an animation.
   */
  readonly id?: string
  /**
   * Called while the pages scroll sideways, with the position in pages from the left. `isSwipe` is false while they scroll by
   * themselves to a page that was selected elsewhere, for example by a tap on a tab bar.
   */
  readonly onScroll: (position: number, isSwipe: boolean) => void
}

/** Whether a single page is visible, and not parts of two during a swipe. Browsers round the scroll position. */
export const isAligned = (position: number): boolean => Math.abs(position - Math.round(position)) < 0.005

/**
 * For pages side by side that the user swipes through with scroll snapping. Scrolls to the selected page when that changes.
 * Returns the width of a page in px and the props of the element that contains the pages.
 */
export function useSwipeablePages({ selected, id = String(selected), onScroll }: Options) {
  const strip = useRef<HTMLDivElement>(null)
  const [width, setWidth] = useState(0)
  const last = useRef({ id, width })
  /** Index of the page to which the pages are scrolling without the user's finger. Undefined if they aren't. */
  const target = useRef<number>(undefined)
  const restTimer = useRef<number>(undefined)

  /** Jumps to the selected page if the scrolling has stopped too early. New content or a change of focus can interrupt it. */
  const finishScrollingAtRest = useCallback(() => {
    clearTimeout(restTimer.current)
    restTimer.current = window.setTimeout(() => {
      const element = strip.current
      if (!element || target.current === undefined) return
      const left = target.current * element.clientWidth
      // Pages that are in place already send no further scroll event that would clear the target.
      if (Math.abs(element.scrollLeft - left) < 1) target.current = undefined
      else element.scrollTo({ left, behavior: 'instant' })
    }, restDelay)
  }, [])

  useLayoutEffect(() => {
    const element = strip.current as HTMLDivElement
    const measure = () => setWidth(element.clientWidth)
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    return () => observer.disconnect()
  }, [])

  useLayoutEffect(() => {
    const element = strip.current as HTMLDivElement
    const isTurned = last.current.id !== id && last.current.width === width
    last.current = { id, width }
    if (width === 0) return
    const position = element.scrollLeft / width
    const distance = Math.abs(selected - position)
    // If the user has swiped more than half of the way to a page, the browser itself scrolls on to it. But while the pages
    // scroll to another tab, a tap on the previous one must turn them back, even if they have hardly moved.
    if (target.current === undefined && distance <= (isTurned ? 0.5 : 0.005)) return
    // Scrolls smoothly to a neighbouring page, and jumps to a page that is further away. But while a page still snaps into
    // place after a swipe, it always scrolls smoothly, because the browser would undo a jump.
    const slides = isTurned && (!isAligned(position) || (distance < 1.01 && !prefersReducedMotion()))
    target.current = selected
    element.scrollTo({ left: selected * width, behavior: slides ? 'smooth' : 'instant' })
    finishScrollingAtRest()
  }, [selected, id, width, finishScrollingAtRest])

  return {
    width,
    props: {
      ref: strip,
      onScroll() {
        finishScrollingAtRest()
        const element = strip.current
        // After the window was resized, the pages still have their old positions until the next render.
        if (!element || element.clientWidth !== width) return
        const position = element.scrollLeft / width
        const isSwipe = target.current === undefined
        if (isAligned(position) && Math.round(position) === target.current) target.current = undefined
        onScroll(position, isSwipe)
      },
      // A finger that moves swipes the pages. A tap doesn't: the pages must still reach the tab that was selected before.
      onTouchMove() {
        target.current = undefined
      },
    },
  }
}
