import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { secondaryConfigStateProvider } from '#app/state/preferences/calendar_and_editor_preferences.ts'
import { HomeBg, useHomeBg } from '#app/theme/home_bg.ts'
import { SwipeableMonthCalendar } from '#app/widgets/calendar/swipeable_month_calendar.tsx'
import { calendarStyles } from '#common/records/preferences/calendar_and_editor_preferences.ts'
import { valueAtOrFirst } from '#common/records/value_at_or_first.ts'
import { CalendarHeader } from './calendar_header.tsx'
import styles from './diary_calendar_view.module.css'
import { HeatMapView } from './heat_map_view.tsx'

interface Props {
  readonly isOpen: boolean
  /** Whether the calendar is visible. Also true during the animation that opens or closes it. */
  readonly isVisible: boolean
  readonly onClose: () => void
}

/** Calendar that unfolds below the app bar of the home page: a month view or a heat map. */
export function DiaryCalendarView({ isOpen, isVisible, onClose }: Props) {
  const style = useWatch(secondaryConfigStateProvider, ({ fullCalendar }) =>
    valueAtOrFirst(calendarStyles, fullCalendar),
  )
  const isOnPicture = HomeBg.hasBg(useHomeBg())
  return (
    <div className={styles.fold} data-open={isOpen} inert={!isOpen}>
      <div className={styles.content} data-on-picture={isOnPicture}>
        {isVisible && (
          <>
            <CalendarHeader hasPages={style === 'calendar'} />
            {style === 'calendar' ? <HomeMonths /> : <HeatMapView onClose={onClose} />}
          </>
        )}
      </div>
    </div>
  )
}

function HomeMonths() {
  const calendar = useNotifier(calendarDateProvider)
  return (
    <SwipeableMonthCalendar
      selected={useWatch(calendarDateProvider)}
      onTurn={(month) => calendar.changeRangeDay(month)}
      onChoose={(day) => calendar.changeSelectedDay(day)}
    />
  )
}
