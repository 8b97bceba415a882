import { useState } from 'react'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { searchDiaryProvider } from '#app/state/search/search_diary.ts'
import { SearchDiscover } from '#app/state/search/search_discover.ts'
import {
  searchDiscoverFilterProvider,
  searchDiscoverStateProvider,
} from '#app/state/search/search_filter_diary.ts'
import { searchInfoStateProvider } from '#app/state/search/search_info_state.ts'
import { filterTypes } from '#common/records/search/search_info.ts'
import { S } from '#common/texts/s.ts'
import styles from './search_chip.module.css'
import { FilterChip } from './search_chip.tsx'

/** A diary may have five hundred tags, and the result waits until all that is drawn has its place. */
const step = 30

/** What the result can be narrowed by, each with the number of entries that it would leave. */
export function SearchDiscoverView() {
  const isShown = useWatch(searchDiscoverStateProvider, SearchDiscover.hasDiscover)
  const discover = useWatch(searchDiscoverFilterProvider)
  const search = useNotifier(searchInfoStateProvider)
  const isCounted = useWatch(searchDiaryProvider, ({ value }) => value?.isWhole !== false)
  const [drawn, draw] = useState(step)
  if (!isShown) return null
  const offered = filterTypes.flatMap((filterType) =>
    [...discover[filterType]]
      .toSorted(([, a], [, b]) => b - a)
      .map(([name, count]) => ({ filterType, name, count })),
  )
  return (
    <div
      className={styles.strip}
      style={{ visibility: isCounted ? undefined : 'hidden' }}
      onScroll={({ currentTarget: { scrollLeft, clientWidth, scrollWidth } }) => {
        if (scrollLeft + 2 * clientWidth > scrollWidth) draw(drawn + step)
      }}
    >
      <span className={styles.title}>{S.discover}</span>
      {offered.slice(0, drawn).map(({ count, ...filter }) => (
        <FilterChip
          key={`${filter.filterType} ${filter.name}`}
          filter={filter}
          count={count}
          onTap={() => search.addFilter(filter)}
        />
      ))}
    </div>
  )
}
