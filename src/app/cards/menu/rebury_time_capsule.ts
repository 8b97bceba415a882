import { ArchiveIcon } from '@phosphor-icons/react/Archive'
import { core } from '#app/bridge/core.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { DateTimeHelper } from '#app/navigation/ask_for_date_and_time/date_time_helper.ts'
import { createComment } from '#app/state/comments/save_comment.ts'
import { diaryCacheProvider } from '#app/state/entries/diary_cache.ts'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { CardAction } from './card_action.ts'

/**
 * Seals an opened time capsule again until another day. The entry disappears from the list, and gets a comment that names the
 * old and the new day.
 */
export const reburyTimeCapsule: CardAction = {
  icon: ArchiveIcon,
  title: () => S.reburyTimeCapsule,
  isAvailable: ({ diary, type }) => diary.isCapsule && type !== 'review',
  async run({ diary, ref }) {
    const today = TimeHelper.getUtcDate()
    const tomorrow = CalendarDay.addDays(today, 1)
    const time = await DateTimeHelper.showDateTimePicker({
      firstDate: tomorrow,
      initialDate: tomorrow,
      lastDate: CalendarDay.of(2500, 1, 1),
    })
    if (time === null) return
    const date = CalendarDay.ofInstant(time)
    const days = [diary.date, today, date].map(TimeHelper.formatYMD) as [string, string, string]
    const comment = createComment(diary.id, S.timeCapsuleReburyComment(...days))
    await saveOrToast(async () => {
      const sealed = await core.diaryPieceDao.reburyCapsule(diary.id, { date, time }, comment)
      if (sealed) ref.notifier(diaryCacheProvider).put(sealed)
      ref.notifier(homeDiaryListProvider).removeDiary(diary)
    })
  },
}
