import { useMemo, useState } from 'react'
import { haptics } from '#app/layers/haptics.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { heatMapInfoProvider } from '#app/state/calendar/heat_map_info.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { secondaryConfigStateProvider } from '#app/state/preferences/calendar_and_editor_preferences.ts'
import { SwipeablePager } from '#app/widgets/lists/swipeable_pager.tsx'
import type { DiaryCount } from '#common/records/entries/day_summary.ts'
import {
  type CalendarCellStyle,
  calendarCellStyles,
} from '#common/records/preferences/calendar_and_editor_preferences.ts'
import { valueAtOrFirst } from '#common/records/value_at_or_first.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { firstDaysOfMonths, weeksOfMonth } from '#common/time/month.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { CalendarBigCell, CalendarCell } from './calendar_cells.tsx'
import styles from './swipeable_month_calendar.module.css'

interface Props {
  readonly selected: CalendarDay
  /** What the days of the calendar look like. Undefined: as the user has chosen for the home page. */
  readonly cellStyle?: CalendarCellStyle
  /** Whether days with a picture or a mood show their number. Undefined: as the user has chosen for the home page. */
  readonly showDate?: boolean
  /** The picture, mood and number of entries of each day. Undefined: the same as on the home page. */
  readonly days?: ReadonlyMap<CalendarDay, DiaryCount> | undefined
  /** Whether the calendar highlights the selected day. It doesn't in pictures that the user shares. */
  readonly marksSelected?: boolean
  /** Called when the user has swiped to another month, with its first day. */
  readonly onTurn: (month: CalendarDay) => void
  readonly onChoose: (day: CalendarDay) => void
}

/** A calendar whose months the user swipes through. The last one is usually the current month. */
export function SwipeableMonthCalendar(props: Props) {
  const { selected, cellStyle, showDate, days, marksSelected = true, onTurn, onChoose } = props
  const { startDayOfWeek, calendar } = useWatch(secondaryConfigStateProvider)
  const style = cellStyle ?? valueAtOrFirst(calendarCellStyles, calendar)
  const firstWeekday = startDayOfWeek === 1 ? 1 : 0
  const today = useWatch(todayProvider)
  // The calendar must include the month of the selected day: an entry may be very old or dated in the future.
  const first = Math.min(TimeHelper.defaultMinDate, TimeHelper.getMonthFirstDay(selected)) as CalendarDay
  const last = TimeHelper.getMonthFirstDay(Math.max(today, selected) as CalendarDay)
  const months = useMemo(
    () => firstDaysOfMonths(first, last).map((month) => ({ id: String(month), month })),
    [first, last],
  )
  // The month that fills most of the calendar during a swipe. The calendar's height follows it.
  const [visibleMonth, setVisibleMonth] = useState(selected)
  const weekdays = weeksOfMonth(today, firstWeekday)[0] ?? []
  return (
    <div
      className={styles.calendar}
      data-small={style === 'none'}
      // True while the user swipes to another month. Capturing the page as a picture waits until this is false.
      aria-busy={!TimeHelper.isSameYearMonth(visibleMonth, selected)}
    >
      <div className={styles.weekdays}>
        {weekdays.map((day) => (
          <span key={day} data-weekend={[0, 6].includes(new Date(day).getUTCDay())}>
            {TimeHelper.formatWeekday(day)}
          </span>
        ))}
      </div>
      <div className={styles.months} style={{ '--weeks': weeksOfMonth(visibleMonth, firstWeekday).length }}>
        <SwipeablePager
          items={months}
          current={String(TimeHelper.getMonthFirstDay(selected))}
          onTurn={({ month }) => onTurn(month)}
          onNear={({ month }) => setVisibleMonth(month)}
        >
          {({ month }) => (
            <Month {...{ month, selected, firstWeekday, style, showDate, days, marksSelected, onChoose }} />
          )}
        </SwipeablePager>
      </div>
    </div>
  )
}

interface MonthProps extends Pick<Props, 'selected' | 'onChoose'> {
  readonly showDate: boolean | undefined
  readonly days: Props['days']
  readonly marksSelected: boolean
  readonly month: CalendarDay
  readonly firstWeekday: 0 | 1
  readonly style: CalendarCellStyle
}

function Month(props: MonthProps) {
  const { month, selected, firstWeekday, style, marksSelected, onChoose } = props
  const homeDays = useWatch(heatMapInfoProvider)
  const days = props.days ?? homeDays
  const showDateByDefault = useWatch(
    secondaryConfigStateProvider,
    (config) => config.showDateWhenHasImageOrMood,
  )
  const showDate = props.showDate ?? showDateByDefault
  const today = useWatch(todayProvider)
  const choose = (day: CalendarDay) => {
    haptics.selectionClick()
    onChoose(day)
  }
  return (
    <div className={styles.days}>
      {weeksOfMonth(month, firstWeekday)
        .flat()
        .map((day) => {
          const cell = { day, isSelected: marksSelected && day === selected, summary: days.get(day) }
          return (
            <button
              key={day}
              type="button"
              className={styles.day}
              aria-label={TimeHelper.formatShortDate(day)}
              aria-pressed={cell.isSelected}
              data-beside={!TimeHelper.isSameYearMonth(day, month)}
              disabled={day > today}
              onClick={() => choose(day)}
            >
              {style === 'none' ? (
                <CalendarCell {...cell} />
              ) : (
                <CalendarBigCell {...cell} style={style} showDate={showDate} />
              )}
            </button>
          )
        })}
    </div>
  )
}
