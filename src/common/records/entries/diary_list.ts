/*
 * Sorts entries by the date and time shown for them into a new array; the input stays unchanged.
 */
import type { Diary } from './diary.ts'
import { DiaryMapper } from './diary_mapper.ts'

export const DiaryListExt = {
  sortByTimeLineDesc(diaries: readonly Diary[], newestFirst: boolean): Diary[] {
    const direction = newestFirst ? -1 : 1
    return diaries.toSorted((a, b) => direction * (DiaryMapper.datetime(a) - DiaryMapper.datetime(b)))
  },
}
