import { type RefObject, useLayoutEffect, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'

/** The part of a long page that is worth drawing, in points from its top. */
export interface ScrollWindow {
  readonly from: number
  readonly to: number
  readonly width: number
  readonly height: number
  /** How long a point of letters is: people set them larger. */
  readonly letter: number
  /** It passes faster than anybody can see: pictures would only keep the next ones waiting. */
  readonly isFast: boolean
}

/** What is drawn beyond the screen to either side, for whoever scrolls on. */
const room = 800
/** In such steps, so that most frames of a scroll draw nothing. */
const step = 120
/** So long after it was fast, it rests. */
const pause = 80

const unseen: ScrollWindow = { from: 0, to: 0, width: 0, height: 0, letter: 1, isFast: false }

/** For pages whose heights are all known: what stands outside of the window need not be there. */
export function useScrollWindow(scrolled: RefObject<HTMLElement | null>): ScrollWindow {
  const [seen, see] = useState<ScrollWindow>(unseen)
  const lastTop = useRef(0)

  useLayoutEffect(() => {
    const scroller = scrolled.current
    if (!scroller) return
    let rest: number | undefined
    const look = (isFast: boolean) => {
      const { scrollTop, clientHeight: height, clientWidth: width } = scroller
      const beyond = isFast ? 0 : room
      const from = Math.floor((scrollTop - beyond) / step) * step
      const to = Math.ceil((scrollTop + height + beyond) / step) * step
      const letter = Number.parseFloat(getComputedStyle(document.documentElement).fontSize) / 16
      const now = { from, to, width, height, letter, isFast }
      see((old) => (isDeepEqual(old, now) ? old : now))
    }
    const onScroll = () => {
      const way = Math.abs(scroller.scrollTop - lastTop.current)
      lastTop.current = scroller.scrollTop
      clearTimeout(rest)
      const isFast = way > scroller.clientHeight
      if (isFast) rest = window.setTimeout(look, pause, false)
      // Within this frame, else the place of rows that are still to come would be seen.
      flushSync(() => look(isFast))
    }
    const size = new ResizeObserver(() => look(false))
    size.observe(scroller)
    scroller.addEventListener('scroll', onScroll, { passive: true })
    return () => {
      clearTimeout(rest)
      size.disconnect()
      scroller.removeEventListener('scroll', onScroll)
    }
  }, [scrolled])
  return seen
}

/** Whether a picture is to be drawn: none that rushes by, but what was begun stays. */
export function useBegun(isFast: boolean): boolean {
  const [isBegun, setBegun] = useState(!isFast)
  if (!isFast && !isBegun) setBegun(true)
  return isBegun
}

/** The first of the ascending numbers that is larger than this one, or their count. */
export function upperBound(ascending: readonly number[], number: number): number {
  let [low, high] = [0, ascending.length]
  while (low < high) {
    const middle = (low + high) >> 1
    if ((ascending[middle] as number) > number) high = middle
    else low = middle + 1
  }
  return low
}
