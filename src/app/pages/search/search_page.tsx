import { useRef } from 'react'
import { DiariesView } from '#app/cards/diaries_view.tsx'
import { SelectorAppBar } from '#app/cards/selection/selector_app_bar.tsx'
import { useContainer, useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { searchDiaryProvider } from '#app/state/search/search_diary.ts'
import { searchFilterDiaryProvider } from '#app/state/search/search_filter_diary.ts'
import { searchInfoStateProvider } from '#app/state/search/search_info_state.ts'
import { diarySelectorProvider, selectsIn } from '#app/state/selection/diary_selector.ts'
import { QueryView } from '#app/widgets/signs/query_view.tsx'
import { SearchInfo } from '#common/records/search/search_info.ts'
import { S } from '#common/texts/s.ts'
import { SearchDiscoverView } from './search_discover_view.tsx'
import { SearchField } from './search_field.tsx'
import { SearchFirstFilterView } from './search_first_filter_view.tsx'
import { SearchInitView } from './search_init_view.tsx'
import styles from './search_page.module.css'
import { SearchSecondFilterView } from './search_second_filter_view.tsx'

/** Finds entries by what is written in them, and narrows what was found. */
export function SearchPage() {
  const hasBegun = useWatch(searchInfoStateProvider, SearchInfo.startSearch)
  const search = useNotifier(searchInfoStateProvider)
  const isSelecting = useWatch(diarySelectorProvider, selectsIn('search'))
  const narrowedBy = useWatch(searchInfoStateProvider, ({ filters }) => filters.length)
  const field = useRef<HTMLInputElement>(null)
  const searchAgain = (keyword: string) => {
    // The keyboard would lie over what was found.
    field.current?.blur()
    search.search(keyword)
  }
  return (
    <div className={styles.page}>
      {isSelecting && <SelectorAppBar />}
      {/* Built anew, it would ask for the keyboard again. */}
      <div className={styles.bar} hidden={isSelecting}>
        <SearchField ref={field} />
      </div>
      {hasBegun ? (
        <>
          {!isSelecting && (
            <>
              <SearchFirstFilterView />
              <SearchSecondFilterView />
              {/* What is offered next begins with the most frequent again, however far the row was scrolled. */}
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
