import { type RefObject, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'

/** The part of a long scrolling page that should be rendered, in points from the top of the page. */
interface ScrollWindow {
  readonly from: number
  readonly to: number
  readonly width: number
  readonly height: number
  /** Factor of the user's text size: 1 is the browser's default size. */
  readonly textScale: number
  /**
   * Whether the page scrolls too fast for the user to see anything. Pictures that appear during that time aren't loaded, since
   * they would delay the pictures where the scrolling ends.
   */
  readonly isFast: boolean
}

/** Height in points of the part that is rendered above the visible part of a page, and also below it. */
const overscan = 800
/** The rendered part of a page moves in steps of this many points, so that most scroll events render nothing. */
const step = 120
/** Time in ms without scrolling after which fast scrolling has ended. */
const settleDelay = 80

const emptyWindow: ScrollWindow = { from: 0, to: 0, width: 0, height: 0, textScale: 1, isFast: false }

/**
 * Returns the part of a scrolling page that must be rendered. Works only for pages on which the height of every item is known
 * in advance.
 */
export function useScrollWindow(scrollerRef: RefObject<HTMLElement | null>): ScrollWindow {
  const [current, setCurrent] = useState<ScrollWindow>(emptyWindow)
  const lastTop = useRef(0)

  useLayoutEffect(() => {
    const scroller = scrollerRef.current
    if (!scroller) return
    let settleTimer: number | undefined
    const update = (isFast: boolean) => {
      const { scrollTop, clientHeight: height, clientWidth: width } = scroller
      const margin = isFast ? 0 : overscan
      const from = Math.floor((scrollTop - margin) / step) * step
      const to = Math.ceil((scrollTop + height + margin) / step) * step
      const textScale = Number.parseFloat(getComputedStyle(document.documentElement).fontSize) / 16
      const now = { from, to, width, height, textScale, isFast }
      setCurrent((old) => (isDeepEqual(old, now) ? old : now))
    }
    const onScroll = () => {
      const distance = Math.abs(scroller.scrollTop - lastTop.current)
      lastTop.current = scroller.scrollTop
      clearTimeout(settleTimer)
      const isFast = distance > scroller.clientHeight
      if (isFast) settleTimer = window.setTimeout(update, settleDelay, false)
      // Renders at once, before the browser draws the page. Otherwise rows that scroll into view would be empty for a moment.
      flushSync(() => update(isFast))
    }
    const resizeObserver = new ResizeObserver(() => update(false))
    resizeObserver.observe(scroller)
    scroller.addEventListener('scroll', onScroll, { passive: true })
    return () => {
      clearTimeout(settleTimer)
      resizeObserver.disconnect()
      scroller.removeEventListener('scroll', onScroll)
    }
  }, [scrollerRef])
  return current
}

/**
 * Whether a picture should be rendered. One that appears during fast scrolling has to wait, and one that is already rendered
 * stays.
 */
export function useShouldRenderPicture(isFast: boolean): boolean {
  const [shouldRender, setShouldRender] = useState(!isFast)
  if (!isFast && !shouldRender) setShouldRender(true)
  return shouldRender
}

/** Returns the index of the first array element greater than `number`, or the array's length if there is none. */
export function upperBound(ascending: readonly number[], number: number): number {
  let [low, high] = [0, ascending.length]
  while (low < high) {
    const middle = (low + high) >> 1
    if ((ascending[middle] as number) > number) high = middle
    else low = middle + 1
  }
  return low
}
