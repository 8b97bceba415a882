import { useCallback, useLayoutEffect, useRef, useState } from 'react'
import { prefersReducedMotion } from '#app/layers/slide.ts'

/**
 * Time in ms without a scroll event after which the strip counts as resting. Not every browser reports the end of scrolling.
 */
const restDelay = 120

interface Options {
  /** Index of the page that is open. */
  readonly selected: number
  /** Identifies the open page. If only its index changes, because others were added or removed, the strip jumps there. */
  readonly id?: string
  /**
   * Gets the scroll position in pages from the left. `isSwipe` is false while the strip scrolls by itself to a page that was
   * selected elsewhere, for example by a tap on a tab bar.
   */
  readonly onScroll: (position: number, isSwipe: boolean) => void
}

/** Whether one page fills the strip. Browsers round the scroll position. */
export const isAligned = (position: number): boolean => Math.abs(position - Math.round(position)) < 0.005

/**
 * For pages side by side in a strip that the user swipes through with scroll snapping. Scrolls to the open page when that
 * changes. Returns the strip's width in px and the props of its element.
 */
export function useSwipeablePages({ selected, id = String(selected), onScroll }: Options) {
  const strip = useRef<HTMLDivElement>(null)
  const [width, setWidth] = useState(0)
  const last = useRef({ id, width })
  /** Index of the page to which the strip is scrolling by itself. */
  const target = useRef<number>(undefined)
  const restTimer = useRef<number>(undefined)

  /** Jumps to the target if the scrolling has stopped too early. New content or a change of focus can interrupt it. */
  const finishScrollingAtRest = useCallback(() => {
    clearTimeout(restTimer.current)
    restTimer.current = window.setTimeout(() => {
      const element = strip.current
      if (!element || target.current === undefined) return
      element.scrollTo({ left: target.current * element.clientWidth, behavior: 'instant' })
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
    // After more than half of a swipe, the browser itself scrolls to the page.
    if (distance < (isTurned ? 0.5 : 0.005)) return
    // A neighbour slides in, and a page that is further away appears at once. But while a page still snaps into place after a
    // swipe, the browser would undo a jump.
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
        // After a resize the pages still have their old positions until the next render.
        if (!element || element.clientWidth !== width) return
        const position = element.scrollLeft / width
        const isSwipe = target.current === undefined
        if (isAligned(position) && Math.round(position) === target.current) target.current = undefined
        onScroll(position, isSwipe)
      },
      onPointerDown() {
        target.current = undefined
      },
    },
  }
}
