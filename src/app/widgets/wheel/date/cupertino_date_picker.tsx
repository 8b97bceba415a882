import { useEffectEvent, useLayoutEffect, useRef, useState } from 'react'
import styles from '#app/widgets/wheel/wheel.module.css'
import { Wheel } from '#app/widgets/wheel/wheel.tsx'
import { currentLanguage } from '#common/texts/language.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { formatLocalizedDate } from '#common/time/format_localized_date.ts'
import { PossiblyInvalidDate } from './possibly_invalid_date.ts'

interface Props {
  readonly initialDate: CalendarDay
  readonly minimumDate: CalendarDay
  readonly maximumDate: CalendarDay
  /**
   * Called with each day to which the user turns the wheels, even while they still turn, but never with the initial day. For 31
   * April it receives the day to which the wheels will turn back.
   */
  readonly onDateChanged: (day: CalendarDay) => void
}

/** A date picker with three wheels: day, month and year. */
export function CupertinoDatePicker({ initialDate, minimumDate, maximumDate, onDateChanged }: Props) {
  const bounds = { minimumDate, maximumDate }
  const nearest = (date: PossiblyInvalidDate) => PossiblyInvalidDate.nearestDay(date, bounds)
  const [initial] = useState(() => PossiblyInvalidDate.of(nearest(PossiblyInvalidDate.of(initialDate))))
  const [shown, setShown] = useState(initial)
  const setPart = (part: Partial<PossiblyInvalidDate>) => setShown((date) => ({ ...date, ...part }))

  const reportDay = useEffectEvent((date: PossiblyInvalidDate) => onDateChanged(nearest(date)))
  // A layout effect runs before the next tap. That tap may confirm the day, which must be reported before.
  useLayoutEffect(() => {
    if (shown !== initial) reportDay(shown)
  }, [shown, initial])

  const turningWheels = useRef(0)
  /**
   * Called when the user starts to turn a wheel of the date picker, and when a wheel has come to rest. Once all wheels rest, a
   * date that doesn't exist is replaced by the nearest one.
   */
  const onTurning = (isTurning: boolean) => {
    turningWheels.current += isTurning ? 1 : -1
    if (turningWheels.current > 0) return
    setShown((date) =>
      PossiblyInvalidDate.dayOf(date, bounds) === undefined ? PossiblyInvalidDate.of(nearest(date)) : date,
    )
  }

  const firstYear = PossiblyInvalidDate.of(minimumDate).year
  const year = (
    <Wheel
      key="year"
      label={S.year}
      count={Math.max(1, PossiblyInvalidDate.of(maximumDate).year - firstYear + 1)}
      value={shown.year - firstYear}
      textOf={(item) => formatLocalizedDate('year', CalendarDay.of(firstYear + item, 1, 1))}
      onChanged={(item) => setPart({ year: firstYear + item })}
      onTurning={onTurning}
    />
  )
  const month = (
    <Wheel
      key="month"
      label={S.month}
      loops
      count={12}
      value={shown.month - 1}
      textOf={(item) => monthName(item + 1)}
      isValid={(item) => PossiblyInvalidDate.of(nearest({ ...shown, month: item + 1 })).month === item + 1}
      onChanged={(item) => setPart({ month: item + 1 })}
      onTurning={onTurning}
    />
  )
  const day = (
    <Wheel
      key="day"
      label={S.day}
      loops
      count={31}
      value={shown.day - 1}
      textOf={(item) => formatLocalizedDate('dayOfMonth', CalendarDay.of(2000, 1, item + 1))}
      isValid={(item) => PossiblyInvalidDate.dayOf({ ...shown, day: item + 1 }, bounds) !== undefined}
      onChanged={(item) => setPart({ day: item + 1 })}
      onTurning={onTurning}
    />
  )
  return (
    <div className={styles.wheels}>
      {currentLanguage() === 'en' ? [month, day, year] : [year, month, day]}
    </div>
  )
}

/** Returns the name of a month in the app's language, for example "October" or "10月". */
const monthName = (month: number) =>
  formatLocalizedDate(currentLanguage() === 'en' ? 'monthName' : 'month', CalendarDay.of(2000, month, 1))
