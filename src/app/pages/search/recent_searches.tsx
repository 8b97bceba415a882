import { SlidersHorizontalIcon } from '@phosphor-icons/react/SlidersHorizontal'
import { TrashIcon } from '@phosphor-icons/react/Trash'
import { scrollableByKeys } from '#app/layers/use_layer_focus.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useSearchOptionsSheet } from '#app/pages/search/options_sheet/use_search_options_sheet.tsx'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { searchHistoryProvider } from '#app/state/search/search_history.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { useTaps } from '#app/widgets/use_taps.ts'
import { S } from '#common/texts/s.ts'
import styles from './recent_searches.module.css'

interface Props {
  readonly onTapHistory: (keyword: string) => void
}

/** Shown before the first search: recent searches, and a button for the search options. */
export function SearchInitView({ onTapHistory }: Props) {
  const choose = useSearchOptionsSheet()
  return (
    <div className={styles.view}>
      <div className={styles.head}>
        <span className={styles.name}>{S.searchHistory}</span>
        <button type="button" className={styles.options} onClick={() => void choose()}>
          {S.searchQuickOptions}
        </button>
        <IconButton label={S.filter} onTap={choose}>
          <SlidersHorizontalIcon size={20} />
        </IconButton>
      </div>
      <div className={styles.separator} />
      <SearchHistoryView onTapHistory={onTapHistory} />
    </div>
  )
}

function SearchHistoryView({ onTapHistory }: Props) {
  const keywords = useWatch(searchHistoryProvider)
  const history = useNotifier(searchHistoryProvider)
  const clear = async () => {
    if (await NavigationHelper.showWarn({ content: S.clearSearchHistoryConfirm })) history.clear()
  }
  if (keywords.length === 0) return null
  return (
    <div className={styles.history} {...scrollableByKeys}>
      <div className={styles.words}>
        {keywords.map((keyword) => (
          <Keyword
            key={keyword}
            keyword={keyword}
            onTap={() => onTapHistory(keyword)}
            onLongPress={() => history.removeKeyword(keyword)}
          />
        ))}
      </div>
      <div className={styles.clear}>
        <IconButton label={S.clearSearchHistoryConfirm} onTap={() => void clear()}>
          <TrashIcon size={22} />
        </IconButton>
        {S.searchHistoryLongPressTip}
      </div>
    </div>
  )
}

interface KeywordProps {
  readonly keyword: string
  readonly onTap: () => void
  readonly onLongPress: () => void
}

function Keyword({ keyword, onTap, onLongPress }: KeywordProps) {
  return (
    <button type="button" className={styles.word} {...useTaps({ onTap, onLongPress })}>
      {keyword}
    </button>
  )
}
