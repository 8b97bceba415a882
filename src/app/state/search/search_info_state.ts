import { core } from '#app/bridge/core.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { emptySearch, type FilterInfo, SearchInfo } from '#common/records/search/search_info.ts'
import { searchDiaryProvider } from './search_diary.ts'
import { searchHistoryProvider } from './search_history.ts'

/** The current search. The search page shows it, and every change goes through this class. */
class SearchInfoState extends Notifier<SearchInfo> {
  build(): SearchInfo {
    return emptySearch
  }

  /** Opens the search page with an empty field. */
  init(): void {
    void this.#open(emptySearch)
    // Builds the search index while the user is typing the first word.
    core.diaryPieceDao.prepareSearch().catch(() => {})
  }

  /** Opens the search page with the result for this text. */
  startSearchByKeyword(keyword: string): void {
    void this.#open({ ...emptySearch, keyword })
    this.search(keyword)
  }

  startSearch(conditions: Partial<SearchInfo>): void {
    const info = { ...emptySearch, ...conditions }
    void this.#open(info)
    this.updateToReSearch(info)
    this.state = { ...this.state, filters: info.filters }
  }

  search(keyword: string): void {
    this.updateToReSearch({ ...this.state, keyword })
  }

  updateToReSearch(info: SearchInfo): void {
    this.state = { ...info, searchedKeyword: info.keyword, filters: [] }
    this.ref.notifier(searchHistoryProvider).addKeyword(info.keyword)
    const result = this.ref.notifier(searchDiaryProvider)
    if (SearchInfo.startSearch(this.state)) void result.search(this.state)
    else result.clear()
  }

  /** Called when the user has edited the search text. Removes the visible result, because it belongs to the old text. */
  updateKeyword(keyword: string): void {
    this.state = { ...this.state, keyword, searchedKeyword: '', filters: [] }
    this.ref.notifier(searchDiaryProvider).clear()
  }

  addFilter(filter: FilterInfo): void {
    this.state = { ...this.state, filters: [...this.state.filters, filter] }
  }

  removeFilter(filter: FilterInfo): void {
    this.state = { ...this.state, filters: this.state.filters.filter((other) => other !== filter) }
  }

  async #open(info: SearchInfo): Promise<void> {
    this.state = info
    await NavigationHelper.goSearch()
    this.ref.notifier(searchDiaryProvider).clear()
  }
}

export const searchInfoStateProvider = notifierProvider(
  'searchInfoStateProvider',
  () => new SearchInfoState(),
)
