import { PlusIcon } from '@phosphor-icons/react/Plus'
import type { ReactNode } from 'react'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { tagByIdProvider } from '#app/state/tags/ordered_tags.ts'
import { AppButton } from '#app/widgets/buttons/app_button.tsx'
import { SegmentedControl } from '#app/widgets/buttons/segmented_control.tsx'
import { DiaryCardTag } from '#app/widgets/chips/diary_card_tag.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import type { Tag } from '#common/records/tags/tag.ts'
import { S } from '#common/texts/s.ts'
import {
  type DayRange,
  type DayRangePreset,
  dayOfStoredTime,
  presetDayRange,
} from '#common/time/day_range.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './filter_sheet_parts.module.css'

interface SheetProps {
  /** Says for screen readers what the filter is for. The text isn't visible. */
  readonly label: string
  readonly onConfirm: () => void
  readonly children: ReactNode
}

/** The content of a sheet that filters entries: the conditions, and a button that applies them. */
export function FilterSheetFrame({ label, onConfirm, children }: SheetProps) {
  return (
    <>
      <ScreenReaderTitle text={label} />
      <div className={styles.rows}>{children}</div>
      <div className={styles.footer}>
        <AppButton text={S.confirm} onTap={onConfirm} />
      </div>
    </>
  )
}

interface ChosenProps {
  readonly label: string
  readonly onAdd: () => void
  readonly children: ReactNode
}

/** The values that the user has chosen for a filter, such as tags, and a button to add more. */
export function ChosenFilterValues({ label, onAdd, children }: ChosenProps) {
  return (
    <div className={styles.chosenValues}>
      {children}
      <button type="button" className={styles.add} aria-label={label} onClick={onAdd}>
        <PlusIcon size={16} weight="bold" />
      </button>
    </div>
  )
}

interface TagsProps {
  readonly tagIds: readonly string[]
  /** Whether the filter finds entries with any of the tags. Otherwise an entry must have all of them. */
  readonly tagOr: boolean
  readonly onChosen: (tags: readonly Tag[]) => void
  readonly onOr: (tagOr: boolean) => void
}

export function TagsFilter({ tagIds, tagOr, onChosen, onOr }: TagsProps) {
  const pick = async () => {
    const tags = await NavigationHelper.selectTag(tagIds)
    if (tags) onChosen(tags)
  }
  return (
    <>
      <div className={styles.header}>
        {S.tags}
        <SegmentedControl
          label={S.tags}
          segments={[
            { text: S.conditionOr, value: true },
            { text: S.conditionAnd, value: false },
          ]}
          value={tagOr}
          onChange={onOr}
        />
      </div>
      <AppSection>
        <ChosenFilterValues label={S.tags} onAdd={() => void pick()}>
          {tagIds.map((id) => (
            <ChosenTag key={id} id={id} />
          ))}
        </ChosenFilterValues>
      </AppSection>
    </>
  )
}

function ChosenTag({ id }: { readonly id: string }) {
  const tag = useWatch(tagByIdProvider, (tags) => tags.get(id))
  return tag && <DiaryCardTag tag={tag} />
}

interface DaysProps {
  readonly header: string
  readonly days: Required<DayRange>
  /** Texts of the date filter: `all` for an unlimited range, `open` for a range without a start or an end. */
  readonly all: string
  readonly open: string
  readonly onChanged: (days: DayRange) => void
}

/**
 * Ranges of days that the user can choose with one tap. They are in two pairs, so that the buttons break into two equal rows if
 * four don't fit side by side.
 */
const rangePairs: readonly (readonly DayRangePreset[])[] = [
  ['noLimit', 'pastWeek'],
  ['thisMonth', 'thisYear'],
]

/** Part of a filter: lets the user choose from which to which day entries are found. */
export function DaysFilter({ header, days, all, open, onChanged }: DaysProps) {
  const pick = async (end: keyof DayRange) => {
    const today = TimeHelper.getUtcDate()
    const initialDate = days[end] === 0 ? today : dayOfStoredTime(days[end])
    const day = await NavigationHelper.showAppDatePicker({ initialDate, upperDate: today })
    if (day !== null) onChanged({ [end]: day })
  }
  const dayButton = (end: keyof DayRange) => (
    <button type="button" className={styles.pill} onClick={() => void pick(end)}>
      {days[end] === 0 ? open : TimeHelper.formatYMD(dayOfStoredTime(days[end]))}
    </button>
  )
  return (
    <AppSection header={header}>
      <div className={styles.range}>
        <div className={styles.quickRanges}>
          {rangePairs.map((ranges) => (
            <div key={ranges[0]} className={styles.pair}>
              {ranges.map((range) => (
                <button
                  key={range}
                  type="button"
                  className={styles.pill}
                  onClick={() => onChanged(presetDayRange(range))}
                >
                  {range === 'noLimit' ? all : S[range]}
                </button>
              ))}
            </div>
          ))}
        </div>
        <div className={styles.days}>
          {dayButton('startDate')}
          <span className={styles.dash} />
          {dayButton('endDate')}
        </div>
      </div>
    </AppSection>
  )
}
