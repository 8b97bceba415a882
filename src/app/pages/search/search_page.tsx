import { useRef } from 'react'
import { DiariesView } from '#app/cards/diaries_view.tsx'
import { SelectorAppBar } from '#app/cards/selection/selector_app_bar.tsx'
import { useContainer, useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { searchFilterDiaryProvider } from '#app/state/search/filtered_search_result.ts'
import { searchDiaryProvider } from '#app/state/search/search_diary.ts'
import { searchInfoStateProvider } from '#app/state/search/search_info_state.ts'
import { diarySelectorProvider, isSelectingIn } from '#app/state/selection/diary_selector.ts'
import { QueryView } from '#app/widgets/feedback/query_view.tsx'
import { SearchInfo } from '#common/records/search/search_info.ts'
import { S } from '#common/texts/s.ts'
import { SearchSecondFilterView } from './above_results/applied_filters.tsx'
import { SearchFirstFilterView } from './above_results/current_search_options.tsx'
import { SearchDiscoverView } from './above_results/filter_suggestions.tsx'
import { SearchInitView } from './recent_searches.tsx'
import { SearchField } from './search_field.tsx'
import styles from './search_page.module.css'

/** Page that searches entries by text and other options, and lets the user filter the results. */
export function SearchPage() {
  const hasBegun = useWatch(searchInfoStateProvider, SearchInfo.startSearch)
  const search = useNotifier(searchInfoStateProvider)
  const isSelecting = useWatch(diarySelectorProvider, isSelectingIn('search'))
  const narrowedBy = useWatch(searchInfoStateProvider, ({ filters }) => filters.length)
  const field = useRef<HTMLInputElement>(null)
  const searchAgain = (keyword: string) => {
    // Hides the keyboard, which would cover the search results.
    field.current?.blur()
    search.search(keyword)
  }
  return (
    <div className={styles.page}>
      {isSelecting && <SelectorAppBar />}
      {/* The search field is only hidden. A new one would take the focus and open the keyboard. */}
      <div className={styles.bar} hidden={isSelecting}>
        <SearchField ref={field} />
      </div>
      {hasBegun ? (
        <>
          {!isSelecting && (
            <>
              <SearchFirstFilterView />
              <SearchSecondFilterView />
              {/* The key changes with each filter, so that the row of suggestions begins at its start again. */}
              <SearchDiscoverView key={narrowedBy} />
            </>
          )}
          <div className={styles.results}>
            <SearchDiaries />
          </div>
        </>
      ) : (
        <SearchInitView onTapHistory={searchAgain} />
      )}
    </div>
  )
}

const padding = { top: 8, sides: 20 }

function SearchDiaries() {
  const container = useContainer()
  const answer = useWatch(searchDiaryProvider)
  const diaries = useWatch(searchFilterDiaryProvider)
  const words = useWatch(searchInfoStateProvider, (info) => info.searchedKeyword)
  const retry = () => {
    const { keyword } = container.read(searchInfoStateProvider)
    container.notifier(searchInfoStateProvider).search(keyword)
  }
  return (
    <QueryView
      answer={answer}
      nothing={<SearchEmptyView />}
      isNothing={() => diaries.length === 0}
      onRetry={retry}
    >
      {() => <DiariesView diaries={diaries} diariesType="search" foundWords={words} padding={padding} />}
    </QueryView>
  )
}

function SearchEmptyView() {
  return (
    <div className={styles.empty}>
      <span className={styles.glass}>🔍</span>
      {S.searchEmptyResult}
    </div>
  )
}
