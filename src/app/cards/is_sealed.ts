import type { Diary } from '#common/records/entries/diary.ts'
import { TimeCapsule } from '#common/records/entries/time_capsule.ts'
import { now } from '#common/time/clock.ts'

/** Whether a card shows nothing of an entry yet: it is a time capsule whose day has not come. */
export const isSealed = (diary: Diary): boolean => TimeCapsule.isSealedUntilItsDay(diary, now())
