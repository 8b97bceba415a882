/*
 * Shows a date on three wheels that turn independently, so `shown` can hold a combination that
 * doesn't exist or is out of bounds. An effect passes a changed date on only if it may be chosen.
 * Once no wheel turns, an invalid date is replaced by the nearest allowed day, which goes through
 * the same effect.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import { currentLanguage } from '#common/texts/language.ts'
import { S } from '#common/texts/s.ts'
import { formatDate } from '#common/time/date_format.ts'
import { DayMs } from '#common/time/day_ms.ts'
import { CalendarDate } from './calendar_date.ts'
import styles from './wheel.module.css'
import { Wheel } from './wheel.tsx'

interface Props {
  readonly initialDate: DayMs
  readonly minimumDate: DayMs
  readonly maximumDate: DayMs
  /** Tells each day that a hand turns to, also while the wheels still turn, and never the initial one. */
  readonly onDateChanged: (day: DayMs) => void
}

/** A day on three wheels. */
export function CupertinoDatePicker({ initialDate, minimumDate, maximumDate, onDateChanged }: Props) {
  const bounds = { minimumDate, maximumDate }
  // Computed once, so a later `initialDate` changes nothing. The object is also a marker: while
  // `shown` is this very object, nothing is told.
  const [initial] = useState(() =>
    CalendarDate.of(CalendarDate.nearestDay(CalendarDate.of(initialDate), bounds)),
  )
  const [shown, setShown] = useState(initial)
  // Merges into the latest date, so wheels that turn at the same time keep each other's parts.
  const turn = (part: Partial<CalendarDate>) => setShown((date) => ({ ...date, ...part }))
  const [turning, setTurning] = useState(0)
  // Every true needs a matching false from the same wheel, or the count never returns to 0.
  const onTurning = (isTurning: boolean) => setTurning((wheels) => wheels + (isTurning ? 1 : -1))

  const tell = useEffectEvent((date: CalendarDate) => {
    const day = CalendarDate.dayOf(date, bounds)
    if (day !== undefined) onDateChanged(day)
  })
  useEffect(() => {
    if (shown !== initial) tell(shown)
  }, [shown, initial])

  const nearest = (date: CalendarDate) => CalendarDate.of(CalendarDate.nearestDay(date, bounds))
  const turnBack = useEffectEvent(() => {
    if (CalendarDate.dayOf(shown, bounds) === undefined) turn(nearest(shown))
  })
  // Also runs after the first render, where the initial date is already valid and stays.
  useEffect(() => {
    if (turning === 0) turnBack()
  }, [turning])

  // Row 0 is the minimum's year: bounds from 2000 to 2024 give 25 rows, with 2024 on row 24.
  const firstYear = CalendarDate.of(minimumDate).year
  const year = (
    <Wheel
      key="year"
      label={S.year}
      count={Math.max(1, CalendarDate.of(maximumDate).year - firstYear + 1)}
      value={shown.year - firstYear}
      textOf={(item) => formatDate('year', DayMs.of(firstYear + item, 1, 1))}
      onChanged={(item) => turn({ year: firstYear + item })}
      onTurning={onTurning}
    />
  )
  // A month stays valid if some day of it can be chosen. With 31 shown, April passes because the
  // nearest day is 30 April.
  const month = (
    <Wheel
      key="month"
      label={S.month}
      loops
      count={12}
      value={shown.month - 1}
      textOf={(item) => monthName(item + 1)}
      isValid={(item) => nearest({ ...shown, month: item + 1 }).month === item + 1}
      onChanged={(item) => turn({ month: item + 1 })}
      onTurning={onTurning}
    />
  )
  // Labels come from January 2000, which has all 31 days; validity depends on the month shown.
  const day = (
    <Wheel
      key="day"
      label={S.day}
      loops
      count={31}
      value={shown.day - 1}
      textOf={(item) => formatDate('dayOfMonth', DayMs.of(2000, 1, item + 1))}
      isValid={(item) => CalendarDate.dayOf({ ...shown, day: item + 1 }, bounds) !== undefined}
      onChanged={(item) => turn({ day: item + 1 })}
      onTurning={onTurning}
    />
  )
  return (
    <div className={styles.wheels}>
      {currentLanguage() === 'en' ? [month, day, year] : [year, month, day]}
    </div>
  )
}

/** October · 10月 */
const monthName = (month: number) =>
  formatDate(currentLanguage() === 'en' ? 'monthName' : 'month', DayMs.of(2000, month, 1))
