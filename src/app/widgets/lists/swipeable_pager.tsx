import { type ReactNode, useState } from 'react'
import { isAligned, useSwipeablePages } from '#app/widgets/page/use_swipeable_pages.ts'
import styles from './swipeable_pager.module.css'

interface Props<Item> {
  readonly items: readonly Item[]
  /** The id of the page that is shown. */
  readonly current: string
  /** Called when the user has swiped to another page. */
  readonly onTurn: (item: Item) => void
  /** Called during a swipe when this page fills most of the view. The user may still swipe back. */
  readonly onNear?: (item: Item) => void
  readonly children: (item: Item) => ReactNode
}

/**
 * Shows one of several pages that lie side by side, and lets the user swipe to the next. Only the shown page and its neighbours
 * are rendered. The shown page is identified by its id, so it stays when others are added or removed.
 */
export function SwipeablePager<Item extends { readonly id: string }>(props: Props<Item>) {
  const { items, current, onTurn, onNear, children } = props
  const openIndex = Math.max(
    0,
    items.findIndex(({ id }) => id === current),
  )
  const [nearestIndex, setNearestIndex] = useState(openIndex)
  const strip = useSwipeablePages({
    selected: openIndex,
    id: current,
    onScroll(position, isSwipe) {
      const index = Math.round(position)
      const item = items[index]
      setNearestIndex(index)
      if (!item) return
      if (index !== nearestIndex) onNear?.(item)
      if (isSwipe && isAligned(position) && item.id !== current) onTurn(item)
    },
  })
  const rendered = new Set([openIndex, nearestIndex].flatMap((index) => [index - 1, index, index + 1]))
  return (
    <div className={styles.strip} {...strip.props}>
      <div className={styles.pages} style={{ width: items.length * strip.width }}>
        {[...rendered]
          .toSorted((a, b) => a - b)
          .map((index) => {
            const item = items[index]
            return (
              item && (
                <div
                  key={item.id}
                  className={styles.page}
                  style={{ left: index * strip.width, width: strip.width }}
                  // Otherwise the Tab key and screen readers would reach pages that aren't visible, and turn to them.
                  inert={index !== openIndex && index !== nearestIndex}
                >
                  {children(item)}
                </div>
              )
            )
          })}
      </div>
    </div>
  )
}
