import type { ReactNode } from 'react'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { useContainer, useWatch } from '#app/providers/provider_scope.tsx'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { heatMapInfoProvider } from '#app/state/calendar/heat_map_info.ts'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { homePageStateProvider } from '#app/state/home/home_page_state.ts'
import { HomeBg, useHomeBg } from '#app/theme/home_bg.ts'
import { type Pulled, PullToRefresh } from '#app/widgets/lists/pull_to_refresh.tsx'
import { HomeDiaryType } from '#common/records/home/home_diary_type.ts'
import { S } from '#common/texts/s.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** Pulled beyond its ends, a day's list goes to the next day with entries; any other loads anew, or goes on. */
export function HomeRefreshLoadMoreView({ children }: { readonly children: ReactNode }) {
  const container = useContainer()
  const mode = useWatch(homePageStateProvider, (config) => config.homeDiaryType)
  const list = container.notifier(homeDiaryListProvider)

  const goTo = (day: number, otherwise = ''): void => {
    if (Number.isFinite(day)) container.notifier(calendarDateProvider).updateDate(day as DayMs)
    else ToastHelper.showToast(otherwise)
  }
  const goBack = () => {
    const chosen = container.read(calendarDateProvider)
    const days = [...container.read(heatMapInfoProvider).keys()]
    goTo(Math.max(...days.filter((day) => day < chosen)), S.noDiaryBeforeToday)
  }
  const goOn = () => {
    const chosen = container.read(calendarDateProvider)
    const days = [...container.read(heatMapInfoProvider).keys()]
    if (chosen === TimeHelper.getUtcDate()) ToastHelper.showToast(S.latestDiaryDayReached)
    else goTo(Math.min(...days.filter((day) => day > chosen)))
  }

  const isOfDay = HomeDiaryType.isCalendar(mode) || HomeDiaryType.isCalendarFive(mode)
  const above: Pulled = isOfDay
    ? { texts: [S.pullDownToQuery, S.loosePullDownToQuery], run: goBack }
    : { texts: [S.pullDownToRefresh, S.releaseToRefresh], run: () => list.refresh() }
  const more: Pulled = { texts: [S.pullUpToLoadMore, S.releaseToLoadMore], run: () => list.loadMore() }
  const below: Pulled | undefined = isOfDay
    ? { texts: [S.pullUpToQuery, S.loosePullUpToQuery], run: goOn }
    : HomeDiaryType.isAll(mode)
      ? more
      : undefined
  return (
    <PullToRefresh above={above} below={below} isOnPicture={HomeBg.hasBg(useHomeBg())}>
      {children}
    </PullToRefresh>
  )
}
