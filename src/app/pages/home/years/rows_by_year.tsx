import type { NonEntryRow } from '#app/cards/diaries_view.tsx'
import { useCardOpacity } from '#app/cards/use_card_opacity.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { HomeBg, useHomeBg } from '#app/theme/home_bg.ts'
import type { DiaryOutline } from '#common/records/entry_lists/diary_outline.ts'
import type { DayWithEntries } from '#common/records/entry_lists/group_entries_by_day.ts'
import { S } from '#common/texts/s.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './rows_by_year.module.css'

type Rows = readonly (DiaryOutline | NonEntryRow)[]

const header = (day: CalendarDay, name: string, onTap?: () => void): NonEntryRow => ({
  id: `year ${day}`,
  height: 50,
  content: <Year name={name} onTap={onTap} />,
})

/** Returns the entries of one date in several years, each year below a header. */
export const sameDayRowsByYear = (days: readonly DayWithEntries[]): Rows =>
  days.flatMap(({ date, diaries }) => [header(date, TimeHelper.formatY(date)), ...diaries])

/**
 * Returns the entries of one date in five years, each year below a header. A year without entries has a placeholder. A tap on a
 * header writes an entry for that day.
 */
export const fiveYearRows = (days: readonly DayWithEntries[]): Rows =>
  days.flatMap(({ date, diaries }) => [
    header(
      date,
      `${TimeHelper.formatY(date)} ${TimeHelper.formatWeekday(date)}`,
      () => void NavigationHelper.openEditor(newEntryFor(date)),
    ),
    ...(diaries.length > 0 ? diaries : [emptyRow(date)]),
  ])

/** For a day in a later year, the editor can only create a time capsule, which stays closed until that day. */
const newEntryFor = (date: CalendarDay) => {
  const today = TimeHelper.getUtcDate()
  return { date, isCapsule: date > today && !TimeHelper.isSameYear(date, today) }
}

const emptyRow = (date: CalendarDay): NonEntryRow => ({
  id: `empty ${date}`,
  height: 88,
  content: <EmptyYear />,
})

interface YearProps {
  readonly name: string
  readonly onTap: (() => void) | undefined
}

/** Header above the entries of one year. Over a background picture it has a background colour of its own. */
function Year({ name, onTap }: YearProps) {
  const words = <span className={styles.name}>{name}</span>
  return (
    <h2 className={styles.year} data-on-picture={HomeBg.hasBg(useHomeBg())}>
      {onTap ? (
        <button type="button" onClick={onTap}>
          {words}
        </button>
      ) : (
        words
      )}
    </h2>
  )
}

function EmptyYear() {
  const isOnPicture = HomeBg.hasBg(useHomeBg())
  return (
    <p className={styles.empty} data-on-picture={isOnPicture} style={useCardOpacity()}>
      {S.tapYearTitleToAddDiary}
    </p>
  )
}
