/*
 * Sums up the running search as a strip of chips above the results. It only reads the search
 * state; every chip and the filter button call the same function, which opens the options sheet.
 * Options that don't restrict the search have no chip, except for the display type, which is
 * always shown.
 */
import { SlidersHorizontalIcon } from '@phosphor-icons/react/SlidersHorizontal'
import { useSearchOptionsSheet } from '#app/pages/search/options_sheet/use_search_options_sheet.tsx'
import styles from '#app/pages/search/search_chip.module.css'
import { FilterValueChip, SearchChipCell } from '#app/pages/search/search_chip.tsx'
import { displayTypeTitles, periodEndLabel } from '#app/pages/search/search_option_labels.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { searchInfoStateProvider } from '#app/state/search/search_info_state.ts'
import { IconButton } from '#app/widgets/buttons/icon_button.tsx'
import { S } from '#common/texts/s.ts'

/** Shows the options of the current search. A tap on any of them opens the sheet to change them. */
export function SearchFirstFilterView() {
  const { searchedKeyword, startDate, endDate, displayType, tagIds, tagOr, moods } =
    useWatch(searchInfoStateProvider)
  const choose = useSearchOptionsSheet()
  // A date of 0 means that this end of the period is open. The period's chip is left out only if
  // both dates are 0; with just a start date it still names both ends. The chip for "and" or "or"
  // appears from the first tag on. Tags and moods are separate arrays, so an equal tag id and mood
  // don't clash as keys.
  return (
    <div>
      <div className={styles.head}>
        {S.specificSearch}
        <IconButton label={S.filter} onTap={choose}>
          <SlidersHorizontalIcon size={20} />
        </IconButton>
      </div>
      <div className={styles.separator} />
      <div className={styles.strip}>
        {searchedKeyword !== '' && <SearchChipCell onTap={choose}>k:{searchedKeyword}</SearchChipCell>}
        {(startDate !== 0 || endDate !== 0) && (
          <SearchChipCell onTap={choose}>
            {S.timeFilterRange(periodEndLabel(startDate, S.noLimit), periodEndLabel(endDate, S.noLimit))}
          </SearchChipCell>
        )}
        <SearchChipCell onTap={choose}>{displayTypeTitles()[displayType]}</SearchChipCell>
        {tagIds.length > 0 && (
          <SearchChipCell onTap={choose}>
            {S.tagConditionFilter(tagOr ? S.conditionOr : S.conditionAnd)}
          </SearchChipCell>
        )}
        {tagIds.map((name) => (
          <FilterValueChip key={name} filter={{ filterType: 'tag', name }} onTap={choose} />
        ))}
        {moods.map((name) => (
          <FilterValueChip key={name} filter={{ filterType: 'mood', name }} onTap={choose} />
        ))}
      </div>
    </div>
  )
}
