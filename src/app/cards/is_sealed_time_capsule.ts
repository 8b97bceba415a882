import type { Diary } from '#common/records/entries/diary.ts'
import { isSealedUntilItsDay } from '#common/records/entries/is_time_capsule_sealed.ts'
import { now } from '#common/time/clock.ts'

/** Whether an entry is a time capsule whose day hasn't come. Its card then shows nothing of its content. */
export const isSealedTimeCapsule = (diary: Diary): boolean => isSealedUntilItsDay(diary, now())
