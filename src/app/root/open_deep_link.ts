import { core } from '#app/bridge/core.ts'
import { retryCallInBackground } from '#app/bridge/retry_call.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { diaryDetailProvider } from '#app/state/detail/diary_detail.ts'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { newDiaryDefaults } from '#app/state/home/new_diary_defaults.ts'
import { widgetConfigStateProvider } from '#app/state/widgets/widget_config_state.ts'
import { isLinkMethod, type LinkMethod } from '#common/links/diary_link.ts'
import { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'

/** In milliseconds from 1970 on: no date lies beyond. */
const farthest = 8.64e15

/**
 * Opens the diary where a widget, a link or the quick way from the diary's own sign leads. Anybody can make such a link: it
 * shows the person their own diary, and changes nothing in it.
 */
export async function openDeepLink(container: ProviderContainer, link: URLSearchParams): Promise<void> {
  // An impatient person has begun an entry by now.
  const isWriting = () => container.read(diaryEditInfoProvider) !== null
  const write = () => {
    if (!isWriting()) void NavigationHelper.editDiary(newDiaryDefaults(container))
  }
  const show = async (id: string | null) => {
    const diary = id && (await retryCallInBackground(() => core.diaryPieceDao.queryDiaryById(id)))
    if (diary && !isWriting()) void container.notifier(diaryDetailProvider).initDiary(diary)
  }
  const methods: Readonly<Record<LinkMethod, () => unknown>> = {
    openApp: () => {},
    toAddDiary: write,
    openToAdd: write,
    openInSign: () => container.read(widgetConfigStateProvider).diaryConfig.openSignToAdd && write(),
    toDetail: () => show(link.get('diaryId')),
    async openInDate() {
      const datetime = Number(link.get('datetime'))
      if (!Number.isInteger(datetime) || datetime === 0 || Math.abs(datetime) > farthest) return
      container.notifier(calendarDateProvider).updateDate(DayMs.ofInstant(datetime as Millis))
      await show(link.get('diary'))
    },
  }
  const method = link.get('action') === 'action_add_diary' ? 'toAddDiary' : link.get('method')
  if (isLinkMethod(method)) await methods[method]()
}
