import { core } from '#app/bridge/core.ts'
import { retryCallInBackground } from '#app/bridge/retry_call.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { diaryDetailProvider } from '#app/state/detail/current_entry_and_neighbours.ts'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { newDiaryDateAndTag } from '#app/state/home/new_diary_date_and_tag.ts'
import { widgetConfigStateProvider } from '#app/state/widgets/widget_config_state.ts'
import { type DeepLinkMethod, isDeepLinkMethod } from '#common/links/deep_link.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'

/** The largest time in ms that a JavaScript `Date` can have. */
const maxTime = 8.64e15

/**
 * Opens the entry, the day or the editor to which a widget, a link or an app shortcut points. Anyone can create such a link, so
 * it may only show the user's own diary and never change it.
 */
export async function openDeepLink(container: ProviderContainer, link: URLSearchParams): Promise<void> {
  // If the user has already started to write an entry, the link must not replace it.
  const isWriting = () => container.read(diaryEditInfoProvider) !== null
  const startEntry = () => {
    if (!isWriting()) void NavigationHelper.openEditor(newDiaryDateAndTag(container))
  }
  const showEntry = async (id: string | null) => {
    const diary = id && (await retryCallInBackground(() => core.diaryPieceDao.queryDiaryById(id)))
    if (diary && !isWriting()) void container.notifier(diaryDetailProvider).initDiary(diary)
  }
  const methods: Readonly<Record<DeepLinkMethod, () => unknown>> = {
    openApp: () => {},
    toAddDiary: startEntry,
    openToAdd: startEntry,
    openInSign: () => container.read(widgetConfigStateProvider).diaryConfig.openSignToAdd && startEntry(),
    toDetail: () => showEntry(link.get('diaryId')),
    async openInDate() {
      const datetime = Number(link.get('datetime'))
      if (!Number.isInteger(datetime) || datetime === 0 || Math.abs(datetime) > maxTime) return
      container.notifier(calendarDateProvider).updateDate(CalendarDay.ofInstant(datetime as Instant))
      await showEntry(link.get('diary'))
    },
  }
  const method = link.get('action') === 'action_add_diary' ? 'toAddDiary' : link.get('method')
  if (isDeepLinkMethod(method)) await methods[method]()
}
