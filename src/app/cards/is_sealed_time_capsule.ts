import type { Diary } from '#common/records/entries/diary.ts'
import { TimeCapsule } from '#common/records/entries/time_capsule.ts'
import { now } from '#common/time/clock.ts'

/** Whether an entry is a time capsule whose day hasn't come. Its card then shows nothing of its content. */
export const isSealedTimeCapsule = (diary: Diary): boolean => TimeCapsule.isSealedUntilItsDay(diary, now())
