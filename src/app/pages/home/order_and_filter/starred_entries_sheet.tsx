/*
 * Edits the order and filter of the starred entries on a local copy of the config. The two choice
 * sections, the rating and the comparison all write to that copy through the same function.
 * Confirming pops the sheet with the whole copy as the result, which whoever opened it then
 * applies.
 */
import { useState } from 'react'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { SegmentedControl } from '#app/widgets/buttons/segmented_control.tsx'
import { RatingField } from '#app/widgets/fields/star_rating/rating_field.tsx'
import { SingleChoiceSection } from '#app/widgets/rows/single_choice_section.tsx'
import type { StarDiaryConfig } from '#common/records/home/home_page_config.ts'
import { S } from '#common/texts/s.ts'
import styles from './starred_entries_sheet.module.css'

/**
 * The value is stored as starOp. With star 4, '<' stores -1 and leaves the 4 as it is.
 */
const comparisons = [
  { text: '<', value: -1 },
  { text: '=', value: 0 },
  { text: '>', value: 1 },
]

/** Sheet to choose the order and filter of the starred entries. Nothing changes until the user confirms. */
export function StarDiaryConfigView({ config }: { readonly config: StarDiaryConfig }) {
  // Starts from the config that the sheet was opened with and does not follow later changes of the
  // prop.
  const [chosen, choose] = useState(config)
  // The updater form builds on the newest copy, so a change of the stars right after one of the
  // order does not undo it. Fields that are not in changes stay as they are.
  const change = (changes: Partial<StarDiaryConfig>) => choose((now) => ({ ...now, ...changes }))
  // The rating and comparison stay usable while the filter is 'all', and using them does not
  // switch the filter to 'starCount'.
  return (
    <>
      <ScreenReaderTitle text={S.homeMoreOrderAndFilter} />
      <SingleChoiceSection
        header={S.order}
        choices={[
          { value: 'byDiaryTimeToPast', title: S.orderByTime, subtitle: S.orderByAddTimeDesc },
          { value: 'byDiaryTimeToNow', title: S.orderByTime, subtitle: S.orderByAddTime },
          { value: 'byStarCountDesc', title: S.orderByStarCount, subtitle: S.fromMostToLeast },
          { value: 'byStarCount', title: S.orderByStarCount, subtitle: S.fromLeastToMost },
        ]}
        chosen={chosen.order}
        onChosen={(order) => change({ order })}
      />
      <SingleChoiceSection
        header={S.filter}
        choices={[
          { value: 'all', title: S.all },
          { value: 'starCount', title: S.starCount },
        ]}
        chosen={chosen.starFilter}
        onChosen={(starFilter) => change({ starFilter })}
      />
      <div className={styles.stars}>
        <RatingField stars={chosen.star} size={36} onChanged={(star) => change({ star })} />
        <SegmentedControl
          label={S.filter}
          segments={comparisons}
          value={chosen.starOp}
          onChange={(starOp) => change({ starOp })}
        />
      </div>
      <div className={styles.last}>
        <AppButton text={S.confirm} onTap={() => NavigationHelper.pop(chosen)} />
      </div>
    </>
  )
}
