/*
 * Edits a draft of the random review's filter in a bottom sheet. Each control reads its value from
 * the draft and reports a change, which is merged into it. Confirming pops the sheet with the
 * whole draft as its result, and whoever opened the sheet has to apply it.
 */
import { useState } from 'react'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { AppSwitchListTile } from '#app/widgets/rows/app_switch_list_tile.tsx'
import { DaysFilter, FilterSheetFrame, TagsFilter } from '#app/widgets/sheets/filter_sheet_parts.tsx'
import type { RandomReviewConfigEntity } from '#common/records/review/random_review_config.ts'
import { S } from '#common/texts/s.ts'

/** Sheet with the filter for the random review of old entries. The filter applies when the user confirms. */
export function ReviewFilterConfigView({ config }: { readonly config: RandomReviewConfigEntity }) {
  // The given config is only the starting value. If it changes while the sheet is open, the draft
  // stays as it is.
  const [chosen, choose] = useState(config)
  // Merges into the latest draft, so two changes in quick succession don't overwrite each other.
  const change = (changes: Partial<RandomReviewConfigEntity>) => choose((now) => ({ ...now, ...changes }))
  return (
    <FilterSheetFrame label={S.filter} onConfirm={() => NavigationHelper.pop(chosen)}>
      <TagsFilter
        tagIds={chosen.tags.map(({ id }) => id)}
        tagOr={chosen.tagOr}
        onChosen={(tags) => change({ tags })}
        onOr={(tagOr) => change({ tagOr })}
      />
      <DaysFilter header={S.reviewTime} days={chosen} all={S.unlimited} open={S.notSet} onChanged={change} />
      <AppSection header={S.display}>
        <AppSwitchListTile
          title={S.imageReview}
          value={chosen.displayType === 'justImage'}
          onChanged={(isOn) => change({ displayType: isOn ? 'justImage' : 'eventAndImage' })}
        />
        <AppSwitchListTile
          title={S.showBlurDiary}
          value={chosen.showBlurDiary}
          onChanged={(showBlurDiary) => change({ showBlurDiary })}
        />
      </AppSection>
    </FilterSheetFrame>
  )
}
