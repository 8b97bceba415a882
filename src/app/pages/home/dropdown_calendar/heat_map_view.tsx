import { useLayoutEffect, useRef, useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { firstDiaryDayProvider } from '#app/state/calendar/first_diary_day.ts'
import { heatMapInfoProvider } from '#app/state/calendar/heat_map_info.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { aDay } from '#common/time/durations.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './heat_map_view.module.css'

/** Width in points of the heat map's column for one week. */
const weekWidth = 25
/** Number of weeks that the heat map renders on each side of its visible part. */
const overscan = 4

/**
 * Returns the first and the last day of the heat map. It begins about a year before the first entry. In January it ends on the
 * 31st, so that the new year has some room.
 */
function dayRange(first: CalendarDay, today: CalendarDay): readonly [CalendarDay, CalendarDay] {
  const base = TimeHelper.isSameYear(first, today) ? today : first
  const end = CalendarDay.month(today) === 1 ? CalendarDay.of(CalendarDay.year(today), 1, 31) : today
  return [CalendarDay.of(CalendarDay.year(base) - 1, CalendarDay.month(base), 1), end]
}

/** Returns the heat level, from 0 to 3, of a day with `count` entries. */
const heatLevelOf = (count: number) => [1, 3, 6].filter((threshold) => count >= threshold).length

/** Heat map of all days, with one column per week. Days with more entries have a stronger colour. */
export function HeatMapView({ onClose }: { readonly onClose: () => void }) {
  const scroller = useRef<HTMLDivElement>(null)
  const calendar = useNotifier(calendarDateProvider)
  const days = useWatch(heatMapInfoProvider)
  const [start, end] = dayRange(useWatch(firstDiaryDayProvider), useWatch(todayProvider))
  const firstSunday = CalendarDay.addDays(start, -new Date(start).getUTCDay())
  const weeks = Math.floor((end - firstSunday) / (7 * aDay)) + 1
  const [view, setView] = useState({ from: weeks, to: weeks, first: weeks })

  const updateView = () => {
    const { scrollLeft = 0, clientWidth = 0 } = scroller.current ?? {}
    const first = Math.floor(scrollLeft / weekWidth)
    const from = Math.max(0, first - overscan)
    const to = Math.min(weeks, Math.ceil((scrollLeft + clientWidth) / weekWidth) + overscan)
    setView((old) => (old.first === first && old.to === to ? old : { from, to, first }))
  }
  // Scrolls to the newest weeks when the heat map opens, and again when an older entry has added weeks at the beginning.
  // biome-ignore lint/correctness/useExhaustiveDependencies: only the number of weeks matters
  useLayoutEffect(() => {
    const element = scroller.current as HTMLDivElement
    element.scrollLeft = element.scrollWidth
    updateView()
  }, [weeks])

  const choose = (day: CalendarDay) => {
    haptics.selectionClick()
    calendar.updateDate(day)
    onClose()
  }
  const visibleWeeks = Array.from(
    { length: Math.max(0, view.to - view.from) },
    (_, index) => view.from + index,
  )
  return (
    <div className={styles.map}>
      <div className={styles.weekdays}>
        <span className={styles.year}>
          {CalendarDay.year(CalendarDay.addDays(firstSunday, view.first * 7 + 6))}
        </span>
        {TimeHelper.weekLabels.slice(1).map((label) => (
          <span key={label}>{label}</span>
        ))}
      </div>
      <div ref={scroller} className={styles.scroller} onScroll={updateView}>
        <div className={styles.whole} style={{ width: weeks * weekWidth }}>
          {visibleWeeks.map((week) => (
            <div key={week} className={styles.week} style={{ left: week * weekWidth }}>
              <Week
                sunday={CalendarDay.addDays(firstSunday, week * 7)}
                last={end}
                days={days}
                isFirstVisible={week === view.first}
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
  readonly sunday: CalendarDay
  readonly last: CalendarDay
  readonly days: ReadonlyMap<CalendarDay, { readonly count: number }>
  /**
   * Whether this is the heat map's first visible week, whose left edge may be cut off. It has no month label, because a cut
   * label beside the year looks like a mistake.
   */
  readonly isFirstVisible: boolean
  readonly onChoose: (day: CalendarDay) => void
}

function Week({ sunday, last, days, isFirstVisible, onChoose }: WeekProps) {
  const today = useWatch(todayProvider)
  const week = Array.from({ length: 7 }, (_, index) => CalendarDay.addDays(sunday, index)).filter(
    (day) => day <= last,
  )
  const firstOfMonth = week.find((day) => CalendarDay.dayOfMonth(day) === 1)
  return (
    <>
      <span className={styles.month}>
        {firstOfMonth !== undefined && !isFirstVisible && monthLabel(firstOfMonth)}
      </span>
      {week.map((day) => (
        <button
          key={day}
          type="button"
          className={styles.day}
          data-heat={heatLevelOf(days.get(day)?.count ?? 0)}
          aria-label={TimeHelper.formatShortDate(day)}
          disabled={day > today}
          onClick={() => onChoose(day)}
        >
          {CalendarDay.dayOfMonth(day)}
        </button>
      ))}
    </>
  )
}

/** Returns the label for a month: its name, or the year if it is January. */
const monthLabel = (day: CalendarDay) =>
  CalendarDay.month(day) === 1 ? TimeHelper.formatY(day) : TimeHelper.formatM(day)
