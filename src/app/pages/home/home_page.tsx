import { HomeBackground } from '#app/widgets/page/home_background.tsx'
import { DiaryCalendarView } from './calendar/diary_calendar_view.tsx'
import { HomeAppBar } from './home_app_bar.tsx'
import { HomeCommonFloating } from './home_common_floating.tsx'
import { HomeDiaries } from './home_diaries.tsx'
import { HomeNow } from './home_now.tsx'
import styles from './home_page.module.css'
import { HomeRefreshLoadMoreView } from './home_refresh_load_more_view.tsx'
import { useCalendarFold } from './use_calendar_fold.ts'
import { useLoadAhead } from './use_load_ahead.ts'
import { useReadingOn } from './use_reading_on.ts'

/** The page on which people live: what they have written, by days or in whatever list they choose. */
export function HomePage() {
  const calendar = useCalendarFold()
  const { readsOn, onScroll } = useReadingOn()
  const loadAhead = useLoadAhead()
  return (
    <div className={styles.page} data-floating={readsOn ? 'away' : undefined}>
      <HomeBackground />
      <HomeAppBar isCalendarOpen={calendar.isOpen} onTapTitle={calendar.toggle} />
      <DiaryCalendarView isOpen={calendar.isOpen} isDrawn={calendar.isDrawn} onClose={calendar.close} />
      <div
        className={styles.list}
        onScrollCapture={(event) => {
          onScroll(event)
          void loadAhead(event)
        }}
      >
        <HomeRefreshLoadMoreView>
          <HomeDiaries />
        </HomeRefreshLoadMoreView>
      </div>
      <HomeNow />
      <HomeCommonFloating />
    </div>
  )
}
