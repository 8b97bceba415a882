import type { ReactNode } from 'react'
import type { Between } from '#app/cards/diaries_view.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { DayOfYears } from '#common/records/entries/day_through_years.ts'
import type { DiaryOutline } from '#common/records/entries/diary_outline.ts'
import { S } from '#common/texts/s.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './day_through_years.module.css'

type Rows = readonly (DiaryOutline | Between)[]

const header = (day: DayMs, content: ReactNode): Between => ({
  id: `year ${day}`,
  height: 50,
  between: <h2 className={styles.year}>{content}</h2>,
})

/** Under each year what was written on this day. */
export const rowsOfThatDay = (days: readonly DayOfYears[]): Rows =>
  days.flatMap(({ date, diaries }) => [header(date, TimeHelper.formatY(date)), ...diaries])

/** The same with years in which there is nothing yet. Whoever taps a year writes for its day. */
export const rowsOfFiveYears = (days: readonly DayOfYears[]): Rows =>
  days.flatMap(({ date, diaries }) => [
    header(
      date,
      <button type="button" onClick={() => void NavigationHelper.editDiary(startFor(date))}>
        {TimeHelper.formatY(date)} {TimeHelper.formatWeekday(date)}
      </button>,
    ),
    ...(diaries.length > 0 ? diaries : [nothingYet(date)]),
  ])

/** Into a later year one can only write a time capsule. */
const startFor = (date: DayMs) => {
  const today = TimeHelper.getUtcDate()
  return { date, isCapsule: date > today && !TimeHelper.isSameYear(date, today) }
}

const nothingYet = (date: DayMs): Between => ({
  id: `empty ${date}`,
  height: 88,
  between: <p className={styles.empty}>{S.tapYearTitleToAddDiary}</p>,
})
