import { now } from '#common/time/clock.ts'
import { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import { Diary } from './diary.ts'

/** An entry that nobody has written, to show how entries look. */
export function sampleDiary(event: string): Diary {
  const time = now()
  return Diary.of({
    ...{ id: '', event, image: '', mood: '😎', weather: '🌤', location: 'Location', blur: false, star: 0 },
    ...{ date: DayMs.ofInstant(time), time, wordCount: 99, imageCount: 0 },
    ...{ createTime: 0 as Millis, updateTime: 0 as Millis },
  })
}
