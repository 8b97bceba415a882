import { useLayoutEffect, useRef, useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { firstDiaryDayProvider } from '#app/state/calendar/first_diary_day.ts'
import { heatMapInfoProvider } from '#app/state/calendar/heat_map_info.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { DayMs } from '#common/time/day_ms.ts'
import { aDay } from '#common/time/durations.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './heat_map_view.module.css'

/** The width of a week. */
const column = 25
/** Weeks beyond the screen that are drawn all the same. */
const beyond = 4

/** From a year before the first entry to today; in January to its end, so that the new year has some room. */
function daysShown(first: DayMs, today: DayMs): readonly [DayMs, DayMs] {
  const base = TimeHelper.isSameYear(first, today) ? today : first
  const end = DayMs.month(today) === 1 ? DayMs.of(DayMs.year(today), 1, 31) : today
  return [DayMs.of(DayMs.year(base) - 1, DayMs.month(base), 1), end]
}

/** How warm a day with so many entries is, from 0 to 3. */
const heatOf = (count: number) => [1, 3, 6].filter((least) => count >= least).length

/** The days of the diary, a week beside the other, the warmer the more was written. */
export function HeatMapView({ onClose }: { readonly onClose: () => void }) {
  const scroller = useRef<HTMLDivElement>(null)
  const calendar = useNotifier(calendarDateProvider)
  const days = useWatch(heatMapInfoProvider)
  const [start, end] = daysShown(useWatch(firstDiaryDayProvider), useWatch(todayProvider))
  const firstSunday = DayMs.addDays(start, -new Date(start).getUTCDay())
  const weeks = Math.floor((end - firstSunday) / (7 * aDay)) + 1
  const [view, see] = useState({ from: weeks, to: weeks, first: weeks })

  const look = () => {
    const { scrollLeft = 0, clientWidth = 0 } = scroller.current ?? {}
    const first = Math.floor(scrollLeft / column)
    const from = Math.max(0, first - beyond)
    const to = Math.min(weeks, Math.ceil((scrollLeft + clientWidth) / column) + beyond)
    see((old) => (old.first === first && old.to === to ? old : { from, to, first }))
  }
  // The newest weeks are there first. An older entry adds weeks before them.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only the number of weeks moves it
  useLayoutEffect(() => {
    const element = scroller.current as HTMLDivElement
    element.scrollLeft = element.scrollWidth
    look()
  }, [weeks])

  const choose = (day: DayMs) => {
    haptics.selectionClick()
    calendar.updateDate(day)
    onClose()
  }
  const drawn = Array.from({ length: Math.max(0, view.to - view.from) }, (_, index) => view.from + index)
  return (
    <div className={styles.map}>
      <div className={styles.weekdays}>
        <span className={styles.year}>{DayMs.year(DayMs.addDays(firstSunday, view.first * 7 + 6))}</span>
        {TimeHelper.weekLabels.slice(1).map((label) => (
          <span key={label}>{label}</span>
        ))}
      </div>
      <div ref={scroller} className={styles.scroller} onScroll={look}>
        <div className={styles.whole} style={{ width: weeks * column }}>
          {drawn.map((week) => (
            <div key={week} className={styles.week} style={{ left: week * column }}>
              <Week
                sunday={DayMs.addDays(firstSunday, week * 7)}
                last={end}
                days={days}
                isCut={week === view.first}
                onChoose={choose}
              />
            </div>
          ))}
        </div>
      </div>
    </div>
  )
}

interface WeekProps {
  readonly sunday: DayMs
  readonly last: DayMs
  readonly days: ReadonlyMap<DayMs, { readonly count: number }>
  /** Its left edge is out of sight: half a month's name beside the year reads like a mistake. */
  readonly isCut: boolean
  readonly onChoose: (day: DayMs) => void
}

function Week({ sunday, last, days, isCut, onChoose }: WeekProps) {
  const today = useWatch(todayProvider)
  const week = Array.from({ length: 7 }, (_, index) => DayMs.addDays(sunday, index)).filter(
    (day) => day <= last,
  )
  const firstOfMonth = week.find((day) => DayMs.dayOfMonth(day) === 1)
  return (
    <>
      <span className={styles.month}>{firstOfMonth !== undefined && !isCut && monthLabel(firstOfMonth)}</span>
      {week.map((day) => (
        <button
          key={day}
          type="button"
          className={styles.day}
          data-heat={heatOf(days.get(day)?.count ?? 0)}
          aria-label={TimeHelper.formatShortDate(day)}
          disabled={day > today}
          onClick={() => onChoose(day)}
        >
          {DayMs.dayOfMonth(day)}
        </button>
      ))}
    </>
  )
}

/** January says its year. */
const monthLabel = (day: DayMs) =>
  DayMs.month(day) === 1 ? TimeHelper.formatY(day) : TimeHelper.formatM(day)
