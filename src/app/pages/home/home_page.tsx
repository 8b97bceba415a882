import { useEffect, useRef } from 'react'
import { useEdgeSwipe } from '#app/layers/use_edge_swipe.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { newVersionProvider } from '#app/state/account/app_version.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { diaryCardProvider } from '#app/state/preferences/diary_config_state.ts'
import { diarySelectorProvider, selectsIn } from '#app/state/selection/diary_selector.ts'
import { HomeBackground } from '#app/widgets/page/home_background.tsx'
import { DiaryCalendarView } from './calendar/diary_calendar_view.tsx'
import { Fireworks } from './fireworks.tsx'
import { HomeAppBar } from './home_app_bar.tsx'
import { HomeDiaries } from './home_diaries.tsx'
import styles from './home_page.module.css'
import { HomeRefreshLoadMoreView } from './home_refresh_load_more_view.tsx'
import { showNewVersion } from './new_version.tsx'
import { Snowfall } from './snowfall.tsx'
import { useCalendarFold } from './use_calendar_fold.ts'
import { useIsScrolling } from './use_is_scrolling.ts'
import { useListHistory } from './use_list_history.ts'
import { useLoadAhead } from './use_load_ahead.ts'
import { ThisDayThatYearView } from './years/this_day_that_year_view.tsx'

/** The page on which people live: what they have written, by days or in whatever list they choose. */
export function HomePage() {
  const page = useRef<HTMLDivElement>(null)
  const newVersion = useWatch(newVersionProvider)
  useEffect(() => showNewVersion(newVersion), [newVersion])
  const calendarDate = useNotifier(calendarDateProvider)
  useEffect(() => {
    const takeUp = () => document.hidden || calendarDate.catchUp()
    document.addEventListener('visibilitychange', takeUp)
    return () => document.removeEventListener('visibilitychange', takeUp)
  }, [calendarDate])
  useListHistory()
  const calendar = useCalendarFold()
  const isSelecting = useWatch(diarySelectorProvider, selectsIn('home'))
  const { readsOn, onScroll, hands } = useIsScrolling(isSelecting)
  const loadAhead = useLoadAhead()
  const hasCarousels = useWatch(diaryCardProvider, (type) => type === 'insCard')
  const mayDraw = !calendar.isDrawn && !hasCarousels && !isSelecting
  useEdgeSwipe({ surface: page, side: 'left', isEnabled: mayDraw, open: NavigationHelper.goDrawer })
  useEdgeSwipe({ surface: page, side: 'right', isEnabled: mayDraw, open: NavigationHelper.goTagsDrawer })
  return (
    <div ref={page} className={styles.page} data-floating={readsOn ? 'away' : undefined}>
      <HomeBackground />
      <HomeAppBar isCalendarOpen={calendar.isOpen} onTapTitle={calendar.toggle} />
      <DiaryCalendarView isOpen={calendar.isOpen} isDrawn={calendar.isDrawn} onClose={calendar.close} />
      <ThisDayThatYearView />
      <div
        className={styles.list}
        {...hands}
        onScrollCapture={(event) => {
          // Photographs in a row scroll too, aside.
          const { scrollHeight, clientHeight } = event.target as Element
          if (scrollHeight <= clientHeight) return
          onScroll(event)
          void loadAhead(event)
        }}
      >
        <HomeRefreshLoadMoreView>
          <HomeDiaries />
        </HomeRefreshLoadMoreView>
      </div>
      <Fireworks />
      <Snowfall />
    </div>
  )
}
