import { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import type { Diary } from './diary.ts'
import { DiaryMapper } from './diary_mapper.ts'

/** Whether an entry is a time capsule that is still closed in lists. There it opens at the start of its day. */
export const isSealedUntilItsDay = (diary: Diary, now: Instant): boolean =>
  diary.isCapsule && diary.date > CalendarDay.ofInstant(now)

/**
 * Whether an entry is a time capsule that is still closed on the home screen. Anybody may see that, so there it only opens at
 * its exact time.
 */
export const isSealedUntilItsMoment = (diary: Diary, now: Instant): boolean =>
  diary.isCapsule && DiaryMapper.datetime(diary) > now
