import styles from '#app/pages/search/search_chip.module.css'
import { FilterValueChip } from '#app/pages/search/search_chip.tsx'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { SearchDiscover } from '#app/state/search/count_filter_values.ts'
import {
  searchDiscoverFilterProvider,
  searchFilterDiaryProvider,
} from '#app/state/search/filtered_search_result.ts'
import { searchInfoStateProvider } from '#app/state/search/search_info_state.ts'
import { S } from '#common/texts/s.ts'

/** Filters that the user has applied to the search results. A tap on a filter removes it. */
export function SearchSecondFilterView() {
  const filters = useWatch(searchInfoStateProvider, (info) => info.filters)
  const hasResult = useWatch(searchFilterDiaryProvider, (diaries) => diaries.length > 0)
  const discover = useWatch(searchDiscoverFilterProvider)
  const search = useNotifier(searchInfoStateProvider)
  if (!hasResult && filters.length === 0) return null
  return (
    <div className={styles.strip}>
      <span className={styles.title}>{S.secondaryFilterAnd}</span>
      {filters.map((filter, index) => (
        <FilterValueChip
          // biome-ignore lint/suspicious/noArrayIndexKey: the same value can be in the list twice
          key={index}
          filter={filter}
          count={SearchDiscover.countOf(discover, filter)}
          isOn
          onTap={() => search.removeFilter(filter)}
        />
      ))}
    </div>
  )
}
