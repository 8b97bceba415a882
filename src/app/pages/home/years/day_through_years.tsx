import type { Between } from '#app/cards/diaries_view.tsx'
import { useCardOpacity } from '#app/cards/use_card_opacity.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { HomeBg, useHomeBg } from '#app/theme/home_bg.ts'
import type { DayOfYears } from '#common/records/entries/day_through_years.ts'
import type { DiaryOutline } from '#common/records/entries/diary_outline.ts'
import { S } from '#common/texts/s.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './day_through_years.module.css'

type Rows = readonly (DiaryOutline | Between)[]

const header = (day: DayMs, name: string, onTap?: () => void): Between => ({
  id: `year ${day}`,
  height: 50,
  between: <Year name={name} onTap={onTap} />,
})

/** Under each year what was written on this day. */
export const rowsOfThatDay = (days: readonly DayOfYears[]): Rows =>
  days.flatMap(({ date, diaries }) => [header(date, TimeHelper.formatY(date)), ...diaries])

/** The same with years in which there is nothing yet. Whoever taps a year writes for its day. */
export const rowsOfFiveYears = (days: readonly DayOfYears[]): Rows =>
  days.flatMap(({ date, diaries }) => [
    header(
      date,
      `${TimeHelper.formatY(date)} ${TimeHelper.formatWeekday(date)}`,
      () => void NavigationHelper.editDiary(startFor(date)),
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
  between: <NothingYet />,
})

interface YearProps {
  readonly name: string
  readonly onTap: (() => void) | undefined
}

/** Over the home page's picture it brings paper of its own, as does what stands in the place of entries. */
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

function NothingYet() {
  const isOnPicture = HomeBg.hasBg(useHomeBg())
  return (
    <p className={styles.empty} data-on-picture={isOnPicture} style={useCardOpacity()}>
      {S.tapYearTitleToAddDiary}
    </p>
  )
}
