/*
 * Edits a draft of the search options in a sheet, leaving the running search alone until the user
 * confirms. The controls read from the draft and send their changes back through `change`, or
 * through `pickMood` for moods. Confirming pops the sheet with the complete draft, so the opener
 * receives all options and not just the changed ones.
 */
import { useState } from 'react'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { displayTypeTitles } from '#app/pages/search/search_option_labels.ts'
import { MoodIcon } from '#app/widgets/icons/mood_icon.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { SingleChoiceSection } from '#app/widgets/rows/single_choice_section.tsx'
import {
  ChosenFilterValues,
  DaysFilter,
  FilterSheetFrame,
  TagsFilter,
} from '#app/widgets/sheets/filter_sheet_parts.tsx'
import type { SearchInfo } from '#common/records/search/search_info.ts'
import { S } from '#common/texts/s.ts'
import { dayOfStoredTime } from '#common/time/day_range.ts'
import styles from './search_filter_config_view.module.css'

/** Sheet with all search options. The search starts when the user confirms. */
export function SearchFilterConfigView({ info }: { readonly info: SearchInfo }) {
  // Starts as the given options. Closing the sheet in another way than by confirming drops the
  // draft.
  const [chosen, choose] = useState(info)
  const change = (changes: Partial<SearchInfo>) => choose((previous) => ({ ...previous, ...changes }))
  const pickMood = async () => {
    const mood = await NavigationHelper.selectMood()
    // The draft may have changed while the mood picker was open, so the mood is added to the
    // latest one and not to `chosen` from before the wait. The set drops a mood that is picked
    // again: A, B plus A stays A, B. Without a picked mood nothing changes.
    if (mood) choose((previous) => ({ ...previous, moods: [...new Set([...previous.moods, mood])] }))
  }
  // The tags filter reports whole tags, but the search keeps only their ids. The days filter may
  // report just one end of the period, so a missing end is filled from the draft. An end of 0 is
  // not missing: it is stored as 0, which leaves that end open, and skips `dayOfStoredTime`. Any
  // other date passes through that function, including the end that the user didn't touch.
  return (
    <FilterSheetFrame label={S.searchQuickOptions} onConfirm={() => NavigationHelper.pop(chosen)}>
      <TagsFilter
        tagIds={chosen.tagIds}
        tagOr={chosen.tagOr}
        onChosen={(tags) => change({ tagIds: tags.map(({ id }) => id) })}
        onOr={(tagOr) => change({ tagOr })}
      />
      <AppSection header={S.mood}>
        <ChosenFilterValues label={S.mood} onAdd={() => void pickMood()}>
          {chosen.moods.map((mood, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the same value can be in the list twice
            <i key={index} className={styles.mood}>
              <MoodIcon mood={mood} />
            </i>
          ))}
        </ChosenFilterValues>
      </AppSection>
      <AppSection>
        <AppSwitchListTile
          title={S.showSecondaryTagDiaries}
          value={chosen.containsSecondaryTags}
          onChanged={(containsSecondaryTags) => change({ containsSecondaryTags })}
        />
      </AppSection>
      <DaysFilter
        header={S.timeRange}
        days={chosen}
        all={S.noLimit}
        open={S.unset}
        onChanged={({ startDate = chosen.startDate, endDate = chosen.endDate }) =>
          change({
            startDate: startDate && dayOfStoredTime(startDate),
            endDate: endDate && dayOfStoredTime(endDate),
          })
        }
      />
      <SingleChoiceSection
        header={S.order}
        choices={[
          { value: 'byAddTimeDesc', title: S.orderByAddTimeDesc },
          { value: 'byAddTime', title: S.orderByAddTime },
        ]}
        chosen={chosen.orderType}
        onChosen={(orderType) => change({ orderType })}
      />
      <SingleChoiceSection
        header={S.display}
        choices={(['eventAndImage', 'justEvent', 'justImage'] as const).map((value) => ({
          value,
          title: displayTypeTitles()[value],
        }))}
        chosen={chosen.displayType}
        onChosen={(displayType) => change({ displayType })}
      />
    </FilterSheetFrame>
  )
}
