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
  /** Where a finger that goes aside means something on the page. */
  readonly isTurnedByTabsOnly?: boolean
}

/** In pages from the left; between two of them on the way. */
const placeOf = ({ scrollLeft, offsetWidth }: HTMLElement) => scrollLeft / Math.max(1, offsetWidth)

/** A strip that has not moved for so long rests, in milliseconds. Not every browser says when. */
const stillness = 120

/** The pages of a `VomoTabBar`, side by side: a finger turns from one to the next, and each keeps its own place. */
export function TabPages({ pages, selected, onSelect, isTurnedByTabsOnly = false }: Props) {
  const strip = useRef<HTMLDivElement>(null)
  /** On the way to a tab that was chosen above, the ones between count for nothing. */
  const isSentTo = useRef<number>(undefined)
  const rest = useRef<number>(undefined)
  const isNew = useRef(true)
  const [inSight, setInSight] = useState([selected, selected] as const)

  /** New content below, or the focus, may have stopped it on the way. */
  const arriveAtRest = useCallback((element: HTMLElement) => {
    clearTimeout(rest.current)
    rest.current = window.setTimeout(() => {
      const target = isSentTo.current
      if (target === undefined || Math.abs(placeOf(element) - target) < 0.01) return
      element.scrollTo({ left: target * element.offsetWidth, behavior: 'instant' })
    }, stillness)
  }, [])

  useLayoutEffect(() => {
    const element = strip.current
    if (!element) return
    const at = placeOf(element)
    const way = Math.abs(selected - at)
    const begins = isNew.current
    isNew.current = false
    if (way < 0.5) return
    isSentTo.current = selected
    // While a page still settles after a finger, the browser would take a jump back.
    const isSettling = Math.abs(at - Math.round(at)) > 0.001
    const jumps = begins || (!isSettling && (way > 1 || prefersReducedMotion()))
    element.scrollTo({ left: selected * element.offsetWidth, behavior: jumps ? 'instant' : 'smooth' })
    arriveAtRest(element)
  }, [selected, arriveAtRest])

  const onScroll = (element: HTMLElement) => {
    arriveAtRest(element)
    const at = placeOf(element)
    const [first, last] = [Math.floor(at + 0.01), Math.ceil(at - 0.01)]
    if (first !== inSight[0] || last !== inSight[1]) setInSight([first, last])
    if (first === last && first === isSentTo.current) isSentTo.current = undefined
    if (isSentTo.current === undefined && Math.round(at) !== selected) onSelect(Math.round(at))
  }
  // The one that was chosen above is there before it comes.
  const isShown = (tab: number) => tab === selected || (tab >= inSight[0] && tab <= inSight[1])
  return (
    <div
      ref={strip}
      className={styles.strip}
      data-still={isTurnedByTabsOnly}
      onScroll={({ target, currentTarget }) => target === currentTarget && onScroll(currentTarget)}
      onPointerDown={() => {
        isSentTo.current = undefined
      }}
    >
      {pages.map((page, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the tabs never change places
        <div key={index} className={styles.place}>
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
