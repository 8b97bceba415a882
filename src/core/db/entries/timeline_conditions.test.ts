/*
 * Pages through the timeline in both directions while other entries are written between the pages,
 * and checks that nothing is lost or repeated.
 */
import { afterEach, expect, test } from 'vitest'
import type { DiaryOutline } from '#common/records/entry_lists/diary_outline.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { setClockOffset, startClockAt } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { rowOf, testDiary } from '#core/db/test_diary.ts'

afterEach(() => setClockOffset(0))

test('returns every entry exactly once in pages, also on a full day and during writes', async () => {
  startClockAt('2026-10-24T07:00:00+08:00')
  const crowded = Array.from({ length: 130 }, (_, index) => rowOf.diary(`crowded ${index}`))
  const others = [1, 2, 3, 4].map((day) => rowOf.diary(`day ${day}`, { date: CalendarDay.of(1958, 3, day) }))
  const today = rowOf.diary('today', { date: CalendarDay.of(2026, 10, 24) })
  const tomorrow = rowOf.diary('tomorrow', { date: CalendarDay.of(2026, 10, 25) })
  const db = await testDiary({ diaries: [...crowded, ...others, today, tomorrow] })

  for (const newestFirst of [true, false]) {
    const met: string[] = []
    let behind: DiaryOutline | null = null
    // Newest first, 135 of the fixed entries are listed, and oldest first 136. Nine pages of 50
    // leave ample room, so the last pages are empty.
    for (let page = 0; page < 9; page++) {
      const diaries = db.diaryPieceDao.getOutlines({
        of: 'timeline',
        newestFirst,
        after: behind,
        count: 50,
      })
      met.push(...diaries.map(({ id }) => id))
      // An empty page keeps the old cursor. With null, the next query would start over and return
      // the first page again.
      behind = diaries.at(-1) ?? behind
      // New entries on a day with many entries must not shift the next page of the timeline.
      db.upsert(diaryPiece, rowOf.diary(`late ${page}`, { time: (newestFirst ? 9e12 : 0) as Instant }))
    }
    const expected = [...crowded, ...others, today, ...(newestFirst ? [] : [tomorrow])].map(({ id }) => id)
    // Whether a page meets a late entry depends on where the cursor is when it is written. Only
    // the fixed entries must be complete, but none of either kind may come twice.
    const seen = met.filter((id) => !id.startsWith('late'))
    expect(seen.toSorted()).toEqual(expected.toSorted())
    expect(seen[0]).toBe(newestFirst ? 'today' : 'day 1')
    expect(new Set(met).size).toBe(met.length)
  }
})
