import { CaretDownIcon } from '@phosphor-icons/react/CaretDown'
import { CaretLeftIcon } from '@phosphor-icons/react/CaretLeft'
import { CaretRightIcon } from '@phosphor-icons/react/CaretRight'
import { HashIcon } from '@phosphor-icons/react/Hash'
import { haptics } from '#app/layers/haptics.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { HomeDiaryType } from '#common/records/home/home_entry_lists.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import styles from './calendar_header.module.css'

/**
 * Shows the month of the calendar, with buttons to change it. `hasPages` is false for a calendar without separate months, such
 * as the heat map. Its buttons are disabled.
 */
export function CalendarHeader({ hasPages }: { readonly hasPages: boolean }) {
  const day = useWatch(calendarDateProvider)
  const calendar = useNotifier(calendarDateProvider)
  const home = useNotifier(homePageStateProvider)
  const mode = useWatch(homePageStateProvider, (config) => config.homeDiaryType)
  const today = useWatch(todayProvider)

  const chooseDay = async () => {
    const upperDate = Math.max(today, day) as CalendarDay
    const chosen = await NavigationHelper.showAppDatePicker({ initialDate: day, upperDate })
    if (chosen !== null) calendar.changeSelectedDay(chosen)
  }
  const changeMonth = (to: CalendarDay) => {
    haptics.selectionClick()
    calendar.changeRangeDay(to)
  }
  const isLast = TimeHelper.getMonthFirstDay(day) >= TimeHelper.getMonthFirstDay(today)
  return (
    <div className={styles.header}>
      <button type="button" className={styles.month} onClick={() => void chooseDay()}>
        {TimeHelper.formatMonth(day)}
        <CaretDownIcon size={18} weight="bold" />
      </button>
      {HomeDiaryType.isTag(mode) && (
        <button
          type="button"
          className={styles.button}
          aria-label={S.tags}
          aria-pressed={mode.filterCalendar}
          onClick={() => {
            haptics.selectionClick()
            void home.toggleTagFilter()
          }}
        >
          <HashIcon size={22} weight="bold" />
        </button>
      )}
      <button
        type="button"
        className={styles.button}
        aria-label={S.previousMonth}
        disabled={!hasPages}
        onClick={() => changeMonth(CalendarDay.addDays(TimeHelper.getMonthFirstDay(day), -1))}
      >
        <CaretLeftIcon size={20} weight="bold" />
      </button>
      <button
        type="button"
        className={styles.button}
        aria-label={S.nextMonth}
        disabled={!hasPages || isLast}
        onClick={() => changeMonth(CalendarDay.addDays(TimeHelper.getMonthLastDate(day), 1))}
      >
        <CaretRightIcon size={20} weight="bold" />
      </button>
    </div>
  )
}
