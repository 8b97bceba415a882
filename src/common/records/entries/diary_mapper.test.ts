/*
 * Checks how an entry's day and timestamp combine into one moment, and when a time capsule opens
 * by each of the two sealing rules. Both tests build minimal entries through the same helper and
 * pass the current time in, so they don't depend on the clock.
 */
import { expect, test } from 'vitest'
import { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { Diary } from './diary.ts'
import { DiaryMapper } from './diary_mapper.ts'
import { isSealedUntilItsDay, isSealedUntilItsMoment } from './is_time_capsule_sealed.ts'

const at = (local: string) => new Date(local).getTime() as Instant

function capsule(date: CalendarDay, time: Instant): Diary {
  const rest = { event: '', image: '', mood: '', weather: '', location: '', blur: false, star: 0 }
  const counts = { createTime: time, updateTime: time, wordCount: 0, imageCount: 0 }
  return Diary.of({ id: '', date, time, isCapsule: true, ...rest, ...counts })
}

test('combines the day of an entry with the time of day of its timestamp', () => {
  const day = CalendarDay.of(2024, 3, 10)
  // The timestamps lie on the day before, on the day itself and decades earlier, yet only their
  // 23:30:00.250 may count.
  for (const time of ['2024-03-09T23:30:00.250', '2024-03-10T23:30:00.250', '1999-01-01T23:30:00.250']) {
    expect(DiaryMapper.datetime(capsule(day, at(time)))).toBe(at('2024-03-10T23:30:00.250'))
  }
})

test('opens a time capsule on its day in lists, and at its exact time on the home screen', () => {
  const diary = capsule(CalendarDay.of(2024, 3, 10), at('2024-03-10T21:00'))
  const sealed = (now: string) => [
    isSealedUntilItsDay(diary, at(now)),
    isSealedUntilItsMoment(diary, at(now)),
  ]
  expect(sealed('2024-03-09T23:59:59')).toEqual([true, true])
  // At midnight the day is no longer later than today, but 21:00 is still ahead.
  expect(sealed('2024-03-10T00:00')).toEqual([false, true])
  // The comparison is strict, so the capsule is open at exactly 21:00.
  expect(sealed('2024-03-10T21:00')).toEqual([false, false])
  expect(isSealedUntilItsMoment({ ...diary, isCapsule: false }, at('2020-01-01'))).toBe(false)
})
