/*
 * Turns the counted filter values into a strip of chips that is extended while the user scrolls.
 * The counts come from `searchDiscoverFilterProvider`, and a tap adds the filter to the search
 * state.
 */
import { useState } from 'react'
import styles from '#app/pages/search/search_chip.module.css'
import { FilterValueChip } from '#app/pages/search/search_chip.tsx'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { SearchDiscover } from '#app/state/search/count_filter_values.ts'
import {
  searchDiscoverFilterProvider,
  searchDiscoverStateProvider,
} from '#app/state/search/filtered_search_result.ts'
import { searchDiaryProvider } from '#app/state/search/search_diary.ts'
import { searchInfoStateProvider } from '#app/state/search/search_info_state.ts'
import { filterTypes } from '#common/records/search/search_info.ts'
import { S } from '#common/texts/s.ts'

/**
 * Number of suggested filters to render at a time. There can be 500 tags, and rendering them all would delay the search
 * results.
 */
const batchSize = 30

/** Suggests filters that would narrow the search results further, each with the number of entries that would remain. */
export function SearchDiscoverView() {
  const isShown = useWatch(searchDiscoverStateProvider, SearchDiscover.hasDiscover)
  const discover = useWatch(searchDiscoverFilterProvider)
  const search = useNotifier(searchInfoStateProvider)
  // Only a value that says it isn't whole makes this false. If there is no value yet, it is true.
  const isCounted = useWatch(searchDiaryProvider, ({ value }) => value?.isWhole !== false)
  const [shownCount, setShownCount] = useState(batchSize)
  if (!isShown) return null
  // Sorts by count within each type, while the types keep their order: tags with counts 3, 9 and 5
  // come as 9, 5, 3.
  const filters = filterTypes.flatMap((filterType) =>
    [...discover[filterType]]
      .toSorted(([, a], [, b]) => b - a)
      .map(([name, count]) => ({ filterType, name, count })),
  )
  // Hiding keeps the strip's height, so the content below doesn't jump when the counts are
  // complete.
  return (
    <div
      className={styles.strip}
      style={{ visibility: isCounted ? undefined : 'hidden' }}
      onScroll={({ currentTarget: { scrollLeft, clientWidth, scrollWidth } }) => {
        // Adds a batch when less than one visible width is left to the right. With a width of 400
        // and a content width of 2000, that is beyond a scroll position of 1200.
        if (scrollLeft + 2 * clientWidth > scrollWidth) setShownCount(shownCount + batchSize)
      }}
    >
      <span className={styles.title}>{S.discover}</span>
      {filters.slice(0, shownCount).map(({ count, ...filter }) => (
        <FilterValueChip
          key={`${filter.filterType} ${filter.name}`}
          filter={filter}
          count={count}
          onTap={() => search.addFilter(filter)}
        />
      ))}
    </div>
  )
}
