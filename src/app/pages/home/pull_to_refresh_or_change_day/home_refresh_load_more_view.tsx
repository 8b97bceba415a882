/*
 * Turns pulls at the top and bottom of the home page's list into actions that fit the current
 * list. The watched list type selects the texts and the action for each end, and PullToRefresh
 * handles the gesture. The chosen day and the days of the heat map are read only when an action
 * runs, so they are current without being watched here.
 */
import type { ReactNode } from 'react'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { useContainer, useWatch } from '#app/providers/provider_scope.tsx'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { heatMapInfoProvider } from '#app/state/calendar/heat_map_info.ts'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { HomeBg, useHomeBg } from '#app/theme/home_bg.ts'
import { type PullAction, PullToRefresh } from '#app/widgets/lists/pull_to_refresh.tsx'
import { HomeDiaryType } from '#common/records/home/home_entry_lists.ts'
import { S } from '#common/texts/s.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/**
 * Pull gestures at both ends of the home page's list. In the list of a day, they lead to the previous or next day with entries.
 * All other lists refresh at the top, and the list of all entries loads more at its end.
 */
export function HomeRefreshLoadMoreView({ children }: { readonly children: ReactNode }) {
  const container = useContainer()
  const mode = useWatch(homePageStateProvider, (config) => config.homeDiaryType)
  const list = container.notifier(homeDiaryListProvider)

  // Math.max of no values is -Infinity and Math.min is Infinity, so a day that is not finite means
  // that there is none in that direction. It must not reach updateDate.
  const goToDay = (day: number, otherwise = ''): void => {
    if (Number.isFinite(day)) container.notifier(calendarDateProvider).updateDate(day as CalendarDay)
    else ToastHelper.showToast(otherwise)
  }
  const goToPreviousDay = () => {
    const chosen = container.read(calendarDateProvider)
    const days = [...container.read(heatMapInfoProvider).keys()]
    // The nearest earlier day is the largest one below the chosen day. With days 3, 5 and 9 and
    // day 5 chosen, this goes to 3, and goToNextDay goes to 9.
    goToDay(Math.max(...days.filter((day) => day < chosen)), S.noDiaryBeforeToday)
  }
  const goToNextDay = () => {
    const chosen = container.read(calendarDateProvider)
    const days = [...container.read(heatMapInfoProvider).keys()]
    // On the current UTC date the search for a later day is skipped.
    if (chosen === TimeHelper.getUtcDate()) ToastHelper.showToast(S.latestDiaryDayReached)
    else goToDay(Math.min(...days.filter((day) => day > chosen)))
  }

  const isDayList = HomeDiaryType.isCalendar(mode) || HomeDiaryType.isCalendarFive(mode)
  const above: PullAction = isDayList
    ? { texts: [S.pullDownToQuery, S.loosePullDownToQuery], run: goToPreviousDay }
    : { texts: [S.pullDownToRefresh, S.releaseToRefresh], run: () => list.refresh() }
  const more: PullAction = { texts: [S.pullUpToLoadMore, S.releaseToLoadMore], run: () => list.loadMore() }
  // Lists that are neither a day nor all entries get undefined, and so no action at the bottom.
  const below: PullAction | undefined = isDayList
    ? { texts: [S.pullUpToQuery, S.loosePullUpToQuery], run: goToNextDay }
    : HomeDiaryType.isAll(mode)
      ? more
      : undefined
  return (
    <PullToRefresh above={above} below={below} isOnPicture={HomeBg.hasBg(useHomeBg())}>
      {children}
    </PullToRefresh>
  )
}
