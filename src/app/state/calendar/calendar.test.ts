/*
 * Tests calendar state together with an in-process core: the cover picture of a day, the count of
 * this day in earlier years, and the selected day after midnight. The first two put rows straight
 * into the database and then look at what the providers show. The last one moves the shared clock
 * instead and needs no entries.
 */
import { expect, onTestFinished, test } from 'vitest'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import { thisDayThatYearProvider } from '#app/state/entries/entry_count_on_this_day.ts'
import { Diary } from '#common/records/entries/diary.ts'
import { DiaryMapper } from '#common/records/entries/diary_mapper.ts'
import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { setClockOffset, startClockAt } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { AppDb } from '#core/db/app_db.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { calendarDateProvider } from './calendar_date.ts'
import { heatMapInfoProvider } from './heat_map_info.ts'
import { CalendarImageCoverHelper } from './set_day_cover.ts'

/**
 * Gives an entry with neutral values, so that a test names just the fields it is about. The id is
 * 'a' unless it is replaced, so several entries in one test need ids of their own.
 */
const entry = (values: Partial<Diary>): Diary =>
  Diary.of({
    id: 'a',
    event: '',
    image: '',
    date: 0 as CalendarDay,
    time: 0 as Instant,
    mood: '',
    weather: '',
    location: '',
    blur: false,
    star: 0,
    createTime: 0 as Instant,
    updateTime: 0 as Instant,
    wordCount: 0,
    imageCount: 0,
    ...values,
  })

async function openCalendar(...diaries: Diary[]) {
  const { container, locator } = await startInProcessCore()
  // setCover is called without a container, yet the heat map in this one must show its result.
  AppGlobalRef.init(container)
  const db = locator.get(AppDb)
  for (const diary of diaries) db.insert(diaryPiece, DiaryMapper.toData(diary))
  return { container, db }
}

test('replaces the cover of a day, and updates both rows for other devices', async () => {
  const day = CalendarDay.of(2024, 5, 6)
  const { container, db } = await openCalendar(entry({ date: day }))
  // An instant just after zero, so any update time taken from the real clock is later.
  const before = 5 as Instant
  for (const path of ['old.jpg', 'new.jpg']) {
    db.insert(diaryMediaTable, {
      name: path,
      path,
      mediaType: 0,
      diary: 'a',
      size: 1,
      position: 0,
      extra: '',
      calendarDate: path === 'old.jpg' ? day : (0 as CalendarDay),
      createTime: before,
      updateTime: before,
    })
  }
  // Sorting by path puts new.jpg before old.jpg. The first row is therefore the one that becomes
  // the cover, and the expected rows below rely on the same order.
  const rows = () => db.rows(diaryMediaTable, 'ORDER BY path')
  const [media] = rows()
  if (!media) throw new Error('No media')
  await CalendarImageCoverHelper.setCover(DiaryMedia.toModel(media), day)
  expect(rows()).toMatchObject([{ calendarDate: day }, { calendarDate: 0, updateTime: expect.any(Number) }])
  // The row that loses the cover needs a newer time as well, not just the one that gets it.
  for (const { updateTime } of rows()) expect(updateTime).toBeGreaterThan(before)
  // Read without polling: the new picture must be in the heat map as soon as setCover has
  // finished.
  expect(container.read(heatMapInfoProvider).get(day)?.image).toBe('new.jpg')
})

test('counts this day in earlier years without today', async () => {
  const today = new Date(TimeHelper.getUtcDate())
  // Steps of 4 and 8 years also work on a leap day: 29 February 2028 leads to 2024 and 2020, while
  // a year without that day would roll over to 1 March.
  const ago = (years: number) => new Date(today).setUTCFullYear(today.getUTCFullYear() - years) as CalendarDay
  const { container } = await openCalendar(
    entry({ id: 'a', date: ago(0), imageCount: 5 }),
    entry({ id: 'b', date: ago(4), imageCount: 1 }),
    entry({ id: 'c', date: ago(8), imageCount: 2 }),
  )
  // The images of the earlier years add up to 1 + 2 = 3. The 5 of today must not count.
  await expect
    .poll(() => container.read(thisDayThatYearProvider).value)
    .toEqual({ imgCount: 3, diaryCount: 2 })
})

test('selects the new day after midnight only if today was selected', async () => {
  // The clock offset outlives the test, so it is reset even if an expectation fails.
  onTestFinished(() => setClockOffset(0))
  const { container } = await startInProcessCore()
  const [first, next] = [CalendarDay.of(2026, 10, 24), CalendarDay.of(2026, 10, 25)]
  for (const [chosen, shown] of [
    [first, next],
    [CalendarDay.of(2026, 10, 20), CalendarDay.of(2026, 10, 20)],
  ] as const) {
    // Turns the clock back for the second round, and must come before the selection, which
    // remembers the current date. With the 24th chosen on the 24th, catchUp moves on to the 25th.
    // The 20th differs from the remembered date, so it stays.
    startClockAt('2026-10-24T12:00:00Z')
    const calendar = container.notifier(calendarDateProvider)
    calendar.changeSelectedDay(chosen)
    // On the same date, catchUp must change nothing.
    calendar.catchUp()
    expect(container.read(calendarDateProvider)).toBe(chosen)
    startClockAt('2026-10-25T12:00:00Z')
    calendar.catchUp()
    expect(container.read(calendarDateProvider)).toBe(shown)
  }
})
