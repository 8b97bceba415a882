import { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import type { Diary } from './diary.ts'
import { DiaryMapper } from './diary_mapper.ts'

/** Whether an entry is a time capsule that can't be read yet in the app's lists. There it opens at the start of its day. */
export const isSealedUntilItsDay = (diary: Diary, now: Instant): boolean =>
  diary.isCapsule && diary.date > CalendarDay.ofInstant(now)

/**
 * Whether an entry is a time capsule that must stay hidden on home screen widgets and in shared calendars, which other people
 * may see. There it only opens at its exact time.
 */
export const isSealedUntilItsMoment = (diary: Diary, now: Instant): boolean =>
  diary.isCapsule && DiaryMapper.datetime(diary) > now
