import { type RefObject, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'

/** The part of a long page that should be rendered, in points from its top. */
interface ScrollWindow {
  readonly from: number
  readonly to: number
  readonly width: number
  readonly height: number
  /** Scale of the user's text size: 1 is the browser's default. */
  readonly textScale: number
  /**
   * Whether the page scrolls too fast to see anything. Pictures that appear then aren't loaded, since they would delay the next
   * ones.
   */
  readonly isFast: boolean
}

/** Points rendered above and below the visible part. */
const overscan = 800
/** The window moves in steps of this many points, so that most scroll events render nothing. */
const step = 120
/** Time in ms without scrolling after which fast scrolling has ended. */
const settleDelay = 80

const emptyWindow: ScrollWindow = { from: 0, to: 0, width: 0, height: 0, textScale: 1, isFast: false }

/** Returns the part of a scrolled page that must be rendered. Only for pages whose heights are all known in advance. */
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
      // Renders within this frame. Otherwise new rows would be empty for a moment.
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

/** Whether to render a picture. One that appears during fast scrolling has to wait, and one that is already rendered stays. */
export function useShouldRenderPicture(isFast: boolean): boolean {
  const [shouldRender, setShouldRender] = useState(!isFast)
  if (!isFast && !shouldRender) setShouldRender(true)
  return shouldRender
}

/** Returns the index of the first number greater than this one, or the array's length. */
export function upperBound(ascending: readonly number[], number: number): number {
  let [low, high] = [0, ascending.length]
  while (low < high) {
    const middle = (low + high) >> 1
    if ((ascending[middle] as number) > number) high = middle
    else low = middle + 1
  }
  return low
}
