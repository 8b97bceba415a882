import { type Range, useVirtualizer, type VirtualItem, type Virtualizer } from '@tanstack/react-virtual'
import {
  type ReactNode,
  type Ref,
  useCallback,
  useDeferredValue,
  useEffect,
  useImperativeHandle,
  useRef,
} from 'react'
import { scrollableByKeys } from '#app/layers/use_layer_focus.ts'
import { FloatingOverList } from './floating_over_list.tsx'
import { useKeepScrollOnRotate } from './use_keep_scroll_on_rotate.ts'
import styles from './virtual_list.module.css'

/** Functions with which a page scrolls its `VirtualList`. */
export interface VirtualListHandle {
  readonly scroller: HTMLDivElement
  scrollToIndex(index: number, behavior: 'smooth' | 'auto'): void
  /** Scrolls to an item without an animation, unless the item already begins in the upper half of the visible area. */
  reveal(index: number): void
}

interface Props<Item> {
  readonly items: readonly Item[]
  /**
   * Returns the approximate height in px of an item that wasn't rendered yet. The better it is, the more steadily the list
   * scrolls.
   */
  readonly estimate: (item: Item) => number
  readonly children: (item: Item, index: number) => ReactNode
  /** Space above the first item in px. */
  readonly top?: number
  readonly footer?: ReactNode
  /** Content that stays in place over the list while it scrolls. */
  readonly floating?: ReactNode
  /** CSS class of the element with the items and the footer. The `floating` content is outside of it. */
  readonly className?: string | undefined
  /** Called with the items that are rendered now or may be soon, for example to load their data. */
  readonly onNear?: ((items: readonly Item[]) => void) | undefined
  readonly ref?: Ref<VirtualListHandle>
}

/**
 * Height of the part of the list that is rendered above and below the visible area, in screen heights. Without it, a fast swipe
 * would show empty space.
 */
const overscan = 1.25
/** Like `overscan`, but for the first render of the list. It is smaller, so that the list appears sooner. */
const initialOverscan = 0.3

/** Number of list items before and after the rendered ones that `onNear` also receives. */
const lookahead = 12

/**
 * A list that renders only the items on the screen and near it. Items can have any height. What the user reads stays in place
 * when items are added, removed or resized around it; at the very top, new items become visible.
 *
 * `estimate` must be the same function each time: a new one makes the list measure all items again.
 */
export function VirtualList<Item extends { readonly id: string }>({
  items,
  estimate,
  children,
  top = 0,
  footer,
  floating,
  className,
  onNear,
  ref,
}: Props<Item>) {
  const scroller = useRef<HTMLDivElement>(null)
  const overscanScreens = useDeferredValue(overscan, initialOverscan)
  const list: Virtualizer<HTMLDivElement, Element> = useVirtualizer({
    count: items.length,
    getScrollElement: () => scroller.current,
    getItemKey: useCallback((index: number) => items[index]?.id ?? index, [items]),
    estimateSize: useCallback((index: number) => estimate(items[index] as Item), [items, estimate]),
    rangeExtractor: (visible) =>
      addOverscan(visible, list.measurementsCache, (list.scrollRect?.height ?? 0) * overscanScreens),
    paddingStart: top,
    anchorTo: (scroller.current?.scrollTop ?? 0) > 0 ? 'end' : 'start',
  })
  useKeepScrollOnRotate(scroller, list)
  useImperativeHandle(ref, () => ({
    scroller: scroller.current as HTMLDivElement,
    scrollToIndex: (index, behavior) => list.scrollToIndex(index, { align: 'start', behavior }),
    reveal(index) {
      const { scrollTop = 0, clientHeight = 0 } = scroller.current ?? {}
      const position = (list.measurementsCache[index]?.start ?? top) - top
      if (position < scrollTop || position > scrollTop + clientHeight / 2) list.scrollToOffset(position)
    },
  }))

  const rendered = list.getVirtualItems()
  const first = rendered[0]?.index ?? 0
  const last = rendered.at(-1)?.index ?? -1
  useEffect(() => {
    if (last >= 0) onNear?.(items.slice(Math.max(0, first - lookahead), last + 1 + lookahead))
  }, [items, onNear, first, last])

  return (
    <div ref={scroller} className={styles.scroller} data-long-list {...scrollableByKeys}>
      {floating && <FloatingOverList scroller={scroller}>{floating}</FloatingOverList>}
      <div className={className}>
        <div className={styles.items} style={{ height: list.getTotalSize() }}>
          <div className={styles.rendered} style={{ top: rendered[0]?.start ?? 0 }}>
            {rendered.map(({ index, key }) => (
              <div key={key} ref={list.measureElement} data-index={index}>
                {children(items[index] as Item, index)}
              </div>
            ))}
          </div>
        </div>
        {footer}
      </div>
    </div>
  )
}

/** Returns the indexes of the visible list items and of those within `distance` px of them. */
function addOverscan(
  { startIndex, endIndex, count }: Range,
  items: readonly VirtualItem[],
  distance: number,
): number[] {
  const top = (items[startIndex]?.start ?? 0) - distance
  const bottom = (items[endIndex]?.end ?? 0) + distance
  let [first, last] = [startIndex, endIndex]
  while (first > 0 && (items[first]?.start ?? top) > top) first--
  while (last < count - 1 && (items[last]?.end ?? bottom) < bottom) last++
  return Array.from({ length: last - first + 1 }, (_, index) => first + index)
}
