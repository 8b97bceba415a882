/*
 * Stores a picture as the cover of a calendar day, and only after a successful save puts its path
 * into the heat map's state and shows a toast.
 */
import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { S } from '#common/texts/s.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { heatMapInfoProvider } from './heat_map_info.ts'

export const CalendarImageCoverHelper = {
  async setCover(media: DiaryMedia, day: CalendarDay): Promise<void> {
    if (!(await saveOrToast(() => core.diaryMediaDao.setCover(media.path, day)))) return
    // Updates the one day in place; the toast waits until this is done.
    await AppGlobalRef.ref.notifier(heatMapInfoProvider).replaceDayImage(day, media.path)
    ToastHelper.showToast(S.setSuccess)
  },
}
