import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { prefersReducedMotion } from '#app/layers/slide.ts'
import styles from './pager.module.css'

interface Props<Item> {
  readonly items: readonly Item[]
  /** The id of the page that is open. */
  readonly current: string
  /** Called when the user has swiped to another page. */
  readonly onTurn: (item: Item) => void
  /** Called during a swipe, when this page fills most of the view. The user may still swipe back. */
  readonly onNear?: (item: Item) => void
  readonly children: (item: Item) => ReactNode
}

/** Whether a page is aligned. Browsers round the scroll position. */
const isAligned = (position: number, index: number) => Math.abs(position - index) < 0.005

/**
 * Pages side by side that the user swipes through. Only the open page and its neighbours are rendered. The open page is
 * identified by its id, so it stays open when others are added or removed.
 */
export function Pager<Item extends { readonly id: string }>(props: Props<Item>) {
  const { items, current, onTurn, onNear, children } = props
  const strip = useRef<HTMLDivElement>(null)
  const [width, setWidth] = useState(0)
  const openIndex = Math.max(
    0,
    items.findIndex(({ id }) => id === current),
  )
  const [nearestIndex, setNearestIndex] = useState(openIndex)
  const last = useRef({ id: current, width })
  /** Index of the page to which the strip is scrolling without a finger. */
  const scrollTarget = useRef<number>(undefined)

  useLayoutEffect(() => {
    const element = strip.current as HTMLDivElement
    const measure = () => setWidth(element.clientWidth)
    measure()
    const watch = new ResizeObserver(measure)
    watch.observe(element)
    return () => watch.disconnect()
  }, [])

  useLayoutEffect(() => {
    const element = strip.current as HTMLDivElement
    const isTurned = last.current.id !== current && last.current.width === width
    last.current = { id: current, width }
    const distance = Math.abs(element.scrollLeft / (width || 1) - openIndex)
    if (width === 0 || isAligned(distance, 0)) return
    // A neighbour slides in. A page that is further away appears at once.
    const slides = isTurned && distance < 1.01 && !prefersReducedMotion()
    scrollTarget.current = openIndex
    element.scrollTo({ left: openIndex * width, behavior: slides ? 'smooth' : 'instant' })
  }, [openIndex, current, width])

  const onScroll = () => {
    const position = (strip.current?.scrollLeft ?? 0) / (width || 1)
    const index = Math.round(position)
    const item = items[index]
    setNearestIndex(index)
    if (item && index !== nearestIndex) onNear?.(item)
    if (!isAligned(position, index)) return
    if (scrollTarget.current === index) scrollTarget.current = undefined
    else if (scrollTarget.current === undefined && item && item.id !== current) onTurn(item)
  }

  const rendered = [...new Set([openIndex, nearestIndex].flatMap((index) => [index - 1, index, index + 1]))]
  return (
    <div
      ref={strip}
      className={styles.strip}
      onScroll={onScroll}
      onPointerDown={() => {
        scrollTarget.current = undefined
      }}
    >
      <div className={styles.pages} style={{ width: items.length * width }}>
        {rendered
          .toSorted((a, b) => a - b)
          .map((index) => {
            const item = items[index]
            return (
              item && (
                <div key={item.id} className={styles.page} style={{ left: index * width, width }}>
                  {children(item)}
                </div>
              )
            )
          })}
      </div>
    </div>
  )
}
