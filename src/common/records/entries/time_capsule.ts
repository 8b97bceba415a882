import { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import type { Diary } from './diary.ts'
import { DiaryMapper } from './diary_mapper.ts'

/** Whether a time capsule is still closed. The rule depends on where it is shown. */
export const TimeCapsule = {
  /** In lists, a capsule opens at the start of its day. */
  isSealedUntilItsDay: (diary: Diary, now: Instant): boolean =>
    diary.isCapsule && diary.date > CalendarDay.ofInstant(now),

  /** On the home screen, which anybody may see, it only opens at its exact time. */
  isSealedUntilItsMoment: (diary: Diary, now: Instant): boolean =>
    diary.isCapsule && DiaryMapper.datetime(diary) > now,
}
