import { useEffect, useRef } from 'react'
import { useSwipeToOpenDrawer } from '#app/layers/use_swipe_to_open_drawer.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { availableUpdateProvider } from '#app/state/account/newest_release.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { diaryCardProvider } from '#app/state/preferences/general_preferences.ts'
import { diarySelectorProvider, isSelectingIn } from '#app/state/selection/diary_selector.ts'
import { HomeBackground } from '#app/widgets/page/home_background.tsx'
import { ChristmasSnowfall } from './christmas_snowfall.tsx'
import { DiaryCalendarView } from './dropdown_calendar/diary_calendar_view.tsx'
import { useCalendarToggle } from './dropdown_calendar/use_calendar_toggle.ts'
import { HomeAppBar } from './home_app_bar.tsx'
import { HomeDiaries } from './home_diaries.tsx'
import styles from './home_page.module.css'
import { LunarNewYearFireworks } from './lunar_new_year_fireworks.tsx'
import { showNewVersion } from './new_version.tsx'
import { ThisDayThatYearView } from './on_this_day_total_line.tsx'
import { HomeRefreshLoadMoreView } from './pull_to_refresh_or_change_day/home_refresh_load_more_view.tsx'
import { useBackToPreviousList } from './use_back_to_previous_list.ts'
import { useInfiniteScroll } from './use_infinite_scroll.ts'
import { useIsScrollingDown } from './use_is_scrolling_down.ts'

/** The home page with its list of entries, the calendar and the drawers. */
export function HomePage() {
  const page = useRef<HTMLDivElement>(null)
  const newVersion = useWatch(availableUpdateProvider)
  useEffect(() => showNewVersion(newVersion), [newVersion])
  const calendarDate = useNotifier(calendarDateProvider)
  useEffect(() => {
    const resumeCalendar = () => document.hidden || calendarDate.catchUp()
    document.addEventListener('visibilitychange', resumeCalendar)
    return () => document.removeEventListener('visibilitychange', resumeCalendar)
  }, [calendarDate])
  useBackToPreviousList()
  const calendar = useCalendarToggle()
  const isSelecting = useWatch(diarySelectorProvider, isSelectingIn('home'))
  const { isScrollingDown, onScroll, inputListeners } = useIsScrollingDown(isSelecting)
  const loadAhead = useInfiniteScroll()
  const hasCarousels = useWatch(diaryCardProvider, (type) => type === 'insCard')
  const canOpenDrawers = !calendar.isVisible && !hasCarousels && !isSelecting
  useSwipeToOpenDrawer({
    surface: page,
    side: 'left',
    isEnabled: canOpenDrawers,
    open: NavigationHelper.goDrawer,
  })
  useSwipeToOpenDrawer({
    surface: page,
    side: 'right',
    isEnabled: canOpenDrawers,
    open: NavigationHelper.goTagsDrawer,
  })
  return (
    <div ref={page} className={styles.page} data-floating={isScrollingDown ? 'away' : undefined}>
      <HomeBackground />
      <HomeAppBar isCalendarOpen={calendar.isOpen} onTapTitle={calendar.toggle} />
      <DiaryCalendarView isOpen={calendar.isOpen} isVisible={calendar.isVisible} onClose={calendar.close} />
      <ThisDayThatYearView />
      <div
        className={styles.list}
        {...inputListeners}
        onScrollCapture={(event) => {
          // Ignores scroll events of elements in the list, such as rows of photos.
          if (!(event.target as Element).hasAttribute('data-scrolls')) return
          onScroll(event)
          void loadAhead(event)
        }}
      >
        <HomeRefreshLoadMoreView>
          <HomeDiaries />
        </HomeRefreshLoadMoreView>
      </div>
      <LunarNewYearFireworks />
      <ChristmasSnowfall />
    </div>
  )
}
