import { type ReactNode, useState } from 'react'
import { scrollableByKeys } from '#app/layers/use_layer_focus.ts'
import { KeepAliveWrapperView } from './keep_alive_wrapper_view.tsx'
import styles from './tab_pages.module.css'
import { useSwipeablePages } from './use_swipeable_pages.ts'

interface Props {
  /** The content of each tab, in the order of the tabs. */
  readonly pages: readonly ReactNode[]
  readonly selected: number
  readonly onSelect: (tab: number) => void
  /** Whether the user can't swipe to another tab, because a horizontal swipe has another meaning in the content. */
  readonly isTurnedByTabsOnly?: boolean
}

/**
 * The contents of the tabs of a `VomoTabBar`, side by side. The user swipes from one to the next, and each keeps its own scroll
 * position.
 */
export function TabPages({ pages, selected, onSelect, isTurnedByTabsOnly = false }: Props) {
  const [visibleRange, setVisibleRange] = useState([selected, selected] as const)
  const strip = useSwipeablePages({
    selected,
    onScroll(position, isSwipe) {
      const [first, last] = [Math.floor(position + 0.01), Math.ceil(position - 0.01)]
      if (first !== visibleRange[0] || last !== visibleRange[1]) setVisibleRange([first, last])
      if (isSwipe && Math.round(position) !== selected) onSelect(Math.round(position))
    },
  })
  // The content of a tab that was selected in the tab bar is rendered before it becomes visible.
  const isShown = (tab: number) => tab === selected || (tab >= visibleRange[0] && tab <= visibleRange[1])
  return (
    <div className={styles.strip} data-still={isTurnedByTabsOnly} {...strip.props}>
      {pages.map((page, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the order of the tabs never changes
        <div key={index} className={styles.slot}>
          <KeepAliveWrapperView isShown={isShown(index)}>
            <div className={styles.page} {...scrollableByKeys}>
              {page}
            </div>
          </KeepAliveWrapperView>
        </div>
      ))}
    </div>
  )
}
