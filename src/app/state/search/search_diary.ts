import { core } from '#app/bridge/core.ts'
import { AsyncValue } from '#app/providers/async_value.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { diaryCacheProvider, initialCardCount } from '#app/state/entries/diary_cache.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import { drawerTagListProvider, tagByIdProvider } from '#app/state/tags/ordered_tags.ts'
import type { FilterableSearchHit } from '#common/records/search/filterable_search_hit.ts'
import { emptySearch, type SearchInfo } from '#common/records/search/search_info.ts'
import { diaryComment } from '#common/tables/comment_table.ts'
import type { DataChange } from '#common/tables/data_change.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { filterDiary } from './filter_and_sort_results.ts'

interface Found {
  readonly info: SearchInfo
  readonly diaries: readonly FilterableSearchHit[]
  /**
   * Whether `diaries` contains all entries that were found. Otherwise it contains only the first ones, and their number means
   * nothing.
   */
  readonly isWhole: boolean
}

const noResult: AsyncValue<Found> = AsyncValue.value({ info: emptySearch, diaries: [], isWhole: true })

/** Number of search results to load first. A common word is in most entries, and a screen shows six of them. */
const firstCount = 60

/** Result of the last search. An entry that is changed afterwards stays in it until the next search. */
class SearchDiary extends Notifier<AsyncValue<Found>> {
  /** Number of the latest search. The result of an earlier one is ignored. */
  #latestSearch = 0

  build(): AsyncValue<Found> {
    refreshOnChange(this.ref, [diaryPiece, diaryPieceTagRel, diaryComment], (change) =>
      this.#updateEntries(change),
    )
    return noResult
  }

  /** Loads the first results separately, so that a search isn't slower in a large diary. */
  async search(info: SearchInfo): Promise<void> {
    const searchId = ++this.#latestSearch
    // The previous result stays visible during the search, unless it was empty: that would look as if the new search had found
    // nothing.
    const { value } = this.state
    this.state = AsyncValue.loading(value?.diaries.length ? value : undefined)
    const query = this.#queryOf(info)
    try {
      const newestFirst = info.orderType === 'byAddTimeDesc'
      let diaries = await core.diaryPieceDao.findDiaries(query, { count: firstCount, newestFirst })
      const isWhole = diaries.length < firstCount
      // Loads the entries of the first cards, so that they appear together with the result.
      const first = filterDiary(diaries, info, this.ref.read(tagByIdProvider)).slice(0, initialCardCount)
      await this.ref.notifier(diaryCacheProvider).preload(first.map(({ id }) => id))
      if (searchId !== this.#latestSearch) return
      if (!isWhole) {
        // Shows the first results early only if enough of them pass the other conditions of the search.
        if (first.length === initialCardCount) this.state = AsyncValue.loading({ info, diaries, isWhole })
        diaries = await core.diaryPieceDao.findDiaries(query)
      }
      if (searchId === this.#latestSearch) this.state = AsyncValue.value({ info, diaries, isWhole: true })
    } catch (error) {
      if (searchId === this.#latestSearch) this.state = AsyncValue.error(error)
    }
  }

  #queryOf({ keyword, moods, tagIds, startDate, endDate }: SearchInfo) {
    const named = this.ref.notifier(drawerTagListProvider).searchTagByName(keyword)
    const namedTagIds = tagIds.length > 0 ? named.map(({ id }) => id) : []
    return { keyword, moods, tagIds, namedTagIds, startDate, endDate }
  }

  clear(): void {
    this.#latestSearch++
    this.state = noResult
  }

  async #updateEntries({ diaries }: DataChange): Promise<void> {
    const shownIds = this.state.value?.diaries.map(({ id }) => id) ?? []
    const ids = diaries ? shownIds.filter((id) => diaries.includes(id)) : shownIds
    if (ids.length > 0) this.#replace(ids, await core.diaryPieceDao.getFoundDiaries(ids))
  }

  #replace(ids: readonly string[], existing: readonly FilterableSearchHit[]): void {
    const { value } = this.state
    if (!value) return
    const changedIds = new Set(ids)
    const changed = new Map(existing.map((diary) => [diary.id, diary]))
    const diaries = value.diaries.flatMap((diary) =>
      changedIds.has(diary.id) ? (changed.get(diary.id) ?? []) : diary,
    )
    this.state = { ...this.state, value: { ...value, diaries } }
  }
}

export const searchDiaryProvider = notifierProvider('searchDiaryProvider', () => new SearchDiary())
