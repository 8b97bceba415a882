import { provider } from '#app/providers/provider.ts'
import { deletedDiariesProvider, withoutDeleted } from '#app/state/entries/entries_being_deleted.ts'
import { tagByIdProvider } from '#app/state/tags/ordered_tags.ts'
import type { FilterableSearchHit } from '#common/records/search/filterable_search_hit.ts'
import { findDiscover } from './count_filter_values.ts'
import { filterDiary, matchesFilters } from './filter_and_sort_results.ts'
import { searchDiaryProvider } from './search_diary.ts'
import { searchInfoStateProvider } from './search_info_state.ts'

const filteredDiariesProvider = provider<readonly FilterableSearchHit[]>('filteredDiariesProvider', (ref) => {
  const { value } = ref.watch(searchDiaryProvider)
  return value ? filterDiary(value.diaries, value.info, ref.watch(tagByIdProvider)) : []
})

/** All entries that the search has found, before the user filters them. */
const searchResultProvider = provider<readonly FilterableSearchHit[]>('searchResultProvider', (ref) =>
  withoutDeleted(ref.watch(filteredDiariesProvider), ref.watch(deletedDiariesProvider)),
)

/** The entries that the search page shows. */
export const searchFilterDiaryProvider = provider<readonly FilterableSearchHit[]>(
  'searchFilterDiaryProvider',
  (ref) => {
    const result = ref.watch(searchResultProvider)
    const { filters } = ref.watch(searchInfoStateProvider)
    return filters.length === 0 ? result : result.filter((diary) => matchesFilters(diary, filters))
  },
)

/** The tags, moods and other values by which the user can filter the search result. */
export const searchDiscoverStateProvider = provider('searchDiscoverStateProvider', (ref) =>
  findDiscover(ref.watch(searchResultProvider)),
)

/** The tags, moods and other values by which the user can filter an already filtered search result further. */
export const searchDiscoverFilterProvider = provider('searchDiscoverFilterProvider', (ref) => {
  const shown = ref.watch(searchFilterDiaryProvider)
  const isWhole = shown === ref.watch(searchResultProvider)
  return isWhole ? ref.watch(searchDiscoverStateProvider) : findDiscover(shown)
})
