import { ArrowUDownLeftIcon } from '@phosphor-icons/react/ArrowUDownLeft'
import { haptics } from '#app/layers/haptics.ts'
import { useContainer, useWatch } from '#app/providers/provider_scope.tsx'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { homeNowVisibleProvider } from '#app/state/home/back_to_today_button_visible.ts'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import styles from '#app/widgets/page/floating_buttons/home_floating.module.css'
import { HomeDiaryType, HomeEntryList } from '#common/records/home/home_entry_lists.ts'
import { S } from '#common/texts/s.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** Button of the home page. It returns from any other list to the default list, and from the default list to today. */
export function HomeNow() {
  const container = useContainer()
  const isVisible = useWatch(homeNowVisibleProvider)
  const goBack = () => {
    haptics.selectionClick()
    const mode = container.read(homePageStateProvider).homeDiaryType
    const { defaultHomePageType: defaultType } = container.read(diaryConfigStateProvider)
    const home = container.notifier(homePageStateProvider)
    const isDefaultList = mode.type === defaultType
    if (!isDefaultList && defaultType === HomeEntryList.calendarFive) home.setAsCalendarFive()
    else if (!isDefaultList) home.setAsCalendar()
    // The title of a tag's list doesn't show which day is selected in the calendar, so the selection also returns to today.
    if (isDefaultList || HomeDiaryType.isTag(mode))
      container.notifier(calendarDateProvider).changeSelectedDay(TimeHelper.getUtcDate())
  }
  if (!isVisible) return null
  return (
    <button type="button" className={styles.now} aria-label={S.today} onClick={goBack}>
      <ArrowUDownLeftIcon size={22} weight="bold" />
    </button>
  )
}
