import { type ReactNode, useCallback, useLayoutEffect, useRef, useState } from 'react'
import { prefersReducedMotion } from '#app/layers/slide.ts'
import { scrollsByKeys } from '#app/layers/use_focus.ts'
import { KeepAliveWrapperView } from './keep_alive_wrapper_view.tsx'
import styles from './tab_pages.module.css'

interface Props {
  /** In the order of the tabs. */
  readonly pages: readonly ReactNode[]
  readonly selected: number
  readonly onSelect: (tab: number) => void
  /** Whether swiping is off, because a horizontal swipe has another meaning on the pages. */
  readonly isTurnedByTabsOnly?: boolean
}

/** Returns the scroll position in pages from the left. It is a fraction while the strip is between two pages. */
const scrollPositionOf = ({ scrollLeft, offsetWidth }: HTMLElement) => scrollLeft / Math.max(1, offsetWidth)

/**
 * Time in ms without a scroll event after which the strip counts as resting. Not every browser reports the end of scrolling.
 */
const restDelay = 120

/** The pages of a `VomoTabBar`, side by side. The user swipes from one to the next, and each keeps its own scroll position. */
export function TabPages({ pages, selected, onSelect, isTurnedByTabsOnly = false }: Props) {
  const strip = useRef<HTMLDivElement>(null)
  /** Index of the tab to which the strip is scrolling after a tap on the tab bar. The pages in between aren't reported. */
  const scrollTarget = useRef<number>(undefined)
  const restTimer = useRef<number>(undefined)
  const isFirstRender = useRef(true)
  const [visibleRange, setVisibleRange] = useState([selected, selected] as const)

  /** Jumps to the selected tab if the scrolling has stopped too early. New content or a change of focus can interrupt it. */
  const finishScrollingAtRest = useCallback((element: HTMLElement) => {
    clearTimeout(restTimer.current)
    restTimer.current = window.setTimeout(() => {
      const target = scrollTarget.current
      if (target === undefined || Math.abs(scrollPositionOf(element) - target) < 0.01) return
      element.scrollTo({ left: target * element.offsetWidth, behavior: 'instant' })
    }, restDelay)
  }, [])

  useLayoutEffect(() => {
    const element = strip.current
    if (!element) return
    const position = scrollPositionOf(element)
    const distance = Math.abs(selected - position)
    const wasFirstRender = isFirstRender.current
    isFirstRender.current = false
    if (distance < 0.5) return
    scrollTarget.current = selected
    // While a page still snaps into place after a swipe, the browser would undo a jump.
    const isSettling = Math.abs(position - Math.round(position)) > 0.001
    const jumps = wasFirstRender || (!isSettling && (distance > 1 || prefersReducedMotion()))
    element.scrollTo({ left: selected * element.offsetWidth, behavior: jumps ? 'instant' : 'smooth' })
    finishScrollingAtRest(element)
  }, [selected, finishScrollingAtRest])

  const onScroll = (element: HTMLElement) => {
    finishScrollingAtRest(element)
    const position = scrollPositionOf(element)
    const [first, last] = [Math.floor(position + 0.01), Math.ceil(position - 0.01)]
    if (first !== visibleRange[0] || last !== visibleRange[1]) setVisibleRange([first, last])
    if (first === last && first === scrollTarget.current) scrollTarget.current = undefined
    if (scrollTarget.current === undefined && Math.round(position) !== selected)
      onSelect(Math.round(position))
  }
  // The tab that was selected in the bar is rendered before it becomes visible.
  const isShown = (tab: number) => tab === selected || (tab >= visibleRange[0] && tab <= visibleRange[1])
  return (
    <div
      ref={strip}
      className={styles.strip}
      data-still={isTurnedByTabsOnly}
      onScroll={({ target, currentTarget }) => target === currentTarget && onScroll(currentTarget)}
      onPointerDown={() => {
        scrollTarget.current = undefined
      }}
    >
      {pages.map((page, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the order of the tabs never changes
        <div key={index} className={styles.slot}>
          <KeepAliveWrapperView isShown={isShown(index)}>
            <div className={styles.page} {...scrollsByKeys}>
              {page}
            </div>
          </KeepAliveWrapperView>
        </div>
      ))}
    </div>
  )
}
