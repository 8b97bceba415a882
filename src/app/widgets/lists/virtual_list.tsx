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
import { scrollsByKeys } from '#app/layers/use_focus.ts'
import { Floating } from './floating.tsx'
import { useKeepScrollOnRotate } from './use_keep_scroll_on_rotate.ts'
import styles from './virtual_list.module.css'

/** What can be done with a list from outside. */
export interface VirtualListHandle {
  readonly scroller: HTMLDivElement
  toIndex(index: number, behavior: 'smooth' | 'auto'): void
  /** Goes there at once, unless it begins in the upper half of the screen. */
  reveal(index: number): void
}

interface Props<Item> {
  readonly items: readonly Item[]
  /** How high an item will be, from little knowledge. The better it guesses, the calmer the list scrolls. */
  readonly estimate: (item: Item) => number
  readonly children: (item: Item, index: number) => ReactNode
  /** Space above the first item. */
  readonly top?: number
  readonly footer?: ReactNode
  /** Lies over the list and stays where it is. */
  readonly floating?: ReactNode
  /** Of the items and the footer, without what floats over them. */
  readonly className?: string | undefined
  /** The items that are drawn or may be in a moment. */
  readonly onNear?: ((items: readonly Item[]) => void) | undefined
  readonly ref?: Ref<VirtualListHandle>
}

/** So many screens to either side of the one in sight are drawn all the same: a flick is faster than any drawing. */
const beyond = 1.25
/** Until the list has shown itself: it comes sooner. */
const beyondAtFirst = 0.3

/** Items beyond those whose contents are worth asking for. */
const ahead = 12

/**
 * A list of items of any height, however many: only those on the screen are drawn. What somebody reads stays where it
 * is, whatever comes, goes or grows around it; at the very top, new items show.
 *
 * `estimate` must keep its identity: a new one measures all items again.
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
  const reach = useDeferredValue(beyond, beyondAtFirst)
  const list: Virtualizer<HTMLDivElement, Element> = useVirtualizer({
    count: items.length,
    getScrollElement: () => scroller.current,
    getItemKey: useCallback((index: number) => items[index]?.id ?? index, [items]),
    estimateSize: useCallback((index: number) => estimate(items[index] as Item), [items, estimate]),
    rangeExtractor: (seen) => withNear(seen, list.measurementsCache, (list.scrollRect?.height ?? 0) * reach),
    paddingStart: top,
    anchorTo: (scroller.current?.scrollTop ?? 0) > 0 ? 'end' : 'start',
  })
  useKeepScrollOnRotate(scroller, list)
  useImperativeHandle(ref, () => ({
    scroller: scroller.current as HTMLDivElement,
    toIndex: (index, behavior) => list.scrollToIndex(index, { align: 'start', behavior }),
    reveal(index) {
      const { scrollTop = 0, clientHeight = 0 } = scroller.current ?? {}
      const place = (list.measurementsCache[index]?.start ?? top) - top
      if (place < scrollTop || place > scrollTop + clientHeight / 2) list.scrollToOffset(place)
    },
  }))

  const drawn = list.getVirtualItems()
  const first = drawn[0]?.index ?? 0
  const last = drawn.at(-1)?.index ?? -1
  useEffect(() => {
    if (last >= 0) onNear?.(items.slice(Math.max(0, first - ahead), last + 1 + ahead))
  }, [items, onNear, first, last])

  return (
    <div ref={scroller} className={styles.scroller} data-long-list {...scrollsByKeys}>
      {floating && <Floating scroller={scroller}>{floating}</Floating>}
      <div className={className}>
        <div className={styles.whole} style={{ height: list.getTotalSize() }}>
          <div className={styles.drawn} style={{ top: drawn[0]?.start ?? 0 }}>
            {drawn.map(({ index, key }) => (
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

/** The items in sight, and those that begin or end within that reach of them. */
function withNear(
  { startIndex, endIndex, count }: Range,
  items: readonly VirtualItem[],
  reach: number,
): number[] {
  const top = (items[startIndex]?.start ?? 0) - reach
  const bottom = (items[endIndex]?.end ?? 0) + reach
  let [first, last] = [startIndex, endIndex]
  while (first > 0 && (items[first]?.start ?? top) > top) first--
  while (last < count - 1 && (items[last]?.end ?? bottom) < bottom) last++
  return Array.from({ length: last - first + 1 }, (_, index) => first + index)
}
