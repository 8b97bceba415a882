/*
 * Tests the state behind the page of an open entry against an in-process core with a database:
 * which entries surround the open one, when more are loaded, and what opens after a deletion. Each
 * test calls `openPager`, which fills the table, loads the home list and opens one entry. Effects
 * that come through the database or the home list arrive later, so the tests wait for them, while
 * the notifier's own changes are checked at once.
 */
import { expect, test, vi } from 'vitest'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { HomeDiaryType, HomeEntryList } from '#common/records/home/home_entry_lists.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { sleep } from '#common/time/sleep.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { AppDb } from '#core/db/app_db.ts'
import { rowOf } from '#core/db/test_diary.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { diaryDetailProvider } from './current_entry_and_neighbours.ts'

/**
 * Creates entries with the ids 0, 1, 2 … for today, yesterday and so on. Opens the one with the id `first` from the list of all
 * entries.
 */
async function openPager(count: number, first: number) {
  const { container, locator } = await startInProcessCore()
  // `initDiary` awaits the result of this navigation, so the replacement resolves at once.
  NavigationHelper.goDiaryDetailPage = async () => null
  const db = locator.get(AppDb)
  db.run('DELETE FROM vomo_diary_piece')
  const today = TimeHelper.getUtcDate()
  for (let i = 0; i < count; i++) {
    db.insert(diaryPiece, rowOf.diary(`${i}`, { date: CalendarDay.addDays(today, -i) }))
  }
  // The list has to be loaded before `initDiary`, which shows an entry alone if the list doesn't
  // contain it.
  container.notifier(homePageStateProvider).update(HomeDiaryType.valueOf(HomeEntryList.all), false)
  await container.notifier(homeDiaryListProvider).refresh()
  const detail = container.notifier(diaryDetailProvider)
  const diary = (id: string) => db.diaryPieceDao.queryDiaryById(id) as Diary
  await detail.initDiary(diary(`${first}`), 'home')
  return {
    container,
    db,
    detail,
    diary,
    open: () => container.read(diaryDetailProvider)?.id,
    pages: () => container.read(diaryDetailProvider)?.diaries.length,
  }
}

test('loads more entries while the user swipes, and keeps the open entry', async () => {
  const { detail, open, pages, db } = await openPager(120, 10)
  expect(pages()).toBe(50)
  // Of 50 loaded entries, 50 - 1 - 44 = 5 follow this one, which isn't fewer than 5, so nothing is
  // loaded. After '46' only 3 follow, and the next page comes.
  detail.turnTo('44')
  await sleep(50)
  expect(pages()).toBe(50)
  detail.turnTo('46')
  await vi.waitFor(() => expect(pages()).toBe(100))
  expect(open()).toBe('46')

  // Another device has deleted the open entry. The entry that takes its place in the list is opened.
  db.diaryPieceDao.markDiariesDeleted(['46'], true, Date.now() as never)
  // '46' was at index 46, where '47' stands once it is gone.
  await vi.waitFor(() => expect(open()).toBe('47'))
})

test('loads the next page at once when the last loaded entry is opened', async () => {
  const { pages } = await openPager(70, 49)
  await vi.waitFor(() => expect(pages()).toBe(70))
})

test('shows the previous entry after deleting one, or else the next, until none is left', async () => {
  const { detail, open, pages, db } = await openPager(3, 1)
  expect([detail.deleteCurrentDiary(), open(), pages()]).toEqual([true, '0', 2])
  // '0' has no entry before it, so the one after it opens.
  expect([detail.deleteCurrentDiary(), open(), pages()]).toEqual([true, '2', 1])
  expect(detail.deleteCurrentDiary()).toBe(false)
  await vi.waitFor(() => expect(db.diaryPieceDao.getDiaries()).toEqual([]))
})

test('shows an entry from outside the list alone, and opens a sealed capsule on request', async () => {
  const { container, detail, diary, pages } = await openPager(5, 1)
  await detail.initDiary(diary('3'), 'search')
  expect(pages()).toBe(1)
  await detail.initDiary(diary('3'), 'home')
  detail.turnTo('2')
  const unsealed = () => container.read(diaryDetailProvider)?.unsealed
  expect(unsealed()).toEqual(['3'])
  // With 'detail' the entry that is already open is only added to `unsealed`, and its neighbours
  // stay.
  await detail.initDiary(diary('2'), 'detail')
  expect([unsealed(), pages()]).toEqual([['3', '2'], 5])
})
