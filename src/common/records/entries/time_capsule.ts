import { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import type { Diary } from './diary.ts'
import { DiaryMapper } from './diary_mapper.ts'

/** When a time capsule opens. It depends on the place which of the two holds. */
export const TimeCapsule = {
  /** In lists, a capsule opens when its day begins. */
  isSealedUntilItsDay: (diary: Diary, now: Millis): boolean =>
    diary.isCapsule && diary.date > DayMs.ofInstant(now),

  /** On the home screen, where anybody may look, it opens at its very moment. */
  isSealedUntilItsMoment: (diary: Diary, now: Millis): boolean =>
    diary.isCapsule && DiaryMapper.datetime(diary) > now,
}
