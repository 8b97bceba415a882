import { type ReactNode, useLayoutEffect, useRef, useState } from 'react'
import { prefersReducedMotion } from '#app/layers/slide.ts'
import styles from './pager.module.css'

interface Props<Item> {
  readonly items: readonly Item[]
  /** The id of the page that is open. */
  readonly current: string
  /** A finger has turned to another page. */
  readonly onTurn: (item: Item) => void
  /** This page fills most of the room by now, and may go again. */
  readonly onNear?: (item: Item) => void
  readonly children: (item: Item) => ReactNode
}

/** Aligned, but for what the browser rounds. */
const isAt = (place: number, index: number) => Math.abs(place - index) < 0.005

/**
 * Pages side by side, however many: a finger turns them, and only the open one and its neighbours are drawn. The open
 * page is known by its id, so it stays open when others come and go.
 */
export function Pager<Item extends { readonly id: string }>(props: Props<Item>) {
  const { items, current, onTurn, onNear, children } = props
  const strip = useRef<HTMLDivElement>(null)
  const [width, setWidth] = useState(0)
  const open = Math.max(
    0,
    items.findIndex(({ id }) => id === current),
  )
  const [seen, see] = useState(open)
  const last = useRef({ id: current, width })
  /** The page to which the strip is moving by itself. */
  const heading = useRef<number>(undefined)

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
    const distance = Math.abs(element.scrollLeft / (width || 1) - open)
    if (width === 0 || isAt(distance, 0)) return
    // A neighbour slides in; what is further away is simply there.
    const slides = isTurned && distance < 1.01 && !prefersReducedMotion()
    heading.current = open
    element.scrollTo({ left: open * width, behavior: slides ? 'smooth' : 'instant' })
  }, [open, current, width])

  const onScroll = () => {
    const place = (strip.current?.scrollLeft ?? 0) / (width || 1)
    const nearest = Math.round(place)
    const item = items[nearest]
    see(nearest)
    if (item && nearest !== seen) onNear?.(item)
    if (!isAt(place, nearest)) return
    if (heading.current === nearest) heading.current = undefined
    else if (heading.current === undefined && item && item.id !== current) onTurn(item)
  }

  const drawn = [...new Set([open, seen].flatMap((index) => [index - 1, index, index + 1]))]
  return (
    <div
      ref={strip}
      className={styles.strip}
      onScroll={onScroll}
      onPointerDown={() => {
        heading.current = undefined
      }}
    >
      <div className={styles.whole} style={{ width: items.length * width }}>
        {drawn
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
