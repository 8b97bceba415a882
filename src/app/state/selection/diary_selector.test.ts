/*
 * Checks that selecting all covers the whole home list and not just its loaded pages, using real
 * rows in an in-process core. The selection is read through the derived providers, so an id counts
 * only while the list contains it.
 */
import { expect, test } from 'vitest'
import { setCallTransport } from '#app/bridge/core.ts'
import { toast } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { homePageStateProvider } from '#app/state/home/chosen_home_list.ts'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { HomeDiaryType, HomeEntryList } from '#common/records/home/home_entry_lists.ts'
import { AppDb } from '#core/db/app_db.ts'
import { rowOf } from '#core/db/test_diary.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { areAllSelectedProvider, diarySelectorProvider, selectedIdsProvider } from './diary_selector.ts'

test("selects all entries, including those on pages that aren't loaded yet", async () => {
  const { container, locator, call } = await startInProcessCore()
  const db = locator.get(AppDb)
  db.run('DELETE FROM vomo_diary_piece')
  const write = (name: string, count: number) =>
    db.add({
      diaries: Array.from({ length: count }, (_, i) => rowOf.diary(`${name} ${i}`)),
    })
  write('own', 130)
  container.notifier(homePageStateProvider).update(HomeDiaryType.valueOf(HomeEntryList.all), false)
  const list = container.notifier(homeDiaryListProvider)
  await list.refresh()

  // The selection is reset as soon as this promise resolves, so it must stay pending for the whole
  // test.
  NavigationHelper.showDiaryOp = () => new Promise(() => {})
  const selector = container.notifier(diarySelectorProvider)
  const chosen = () => [container.read(selectedIdsProvider).length, container.read(areAllSelectedProvider)]
  selector.startSelect('home')
  // Only the first 50 of the 130 entries are loaded, so selecting each of them still isn't all.
  for (const diary of container.read(homeDiaryListProvider).diaries) selector.toggleSelect(diary)
  expect(chosen()).toEqual([50, false])

  // Entries that can't be loaded aren't selected, and the user is told so.
  setCallTransport(() => Promise.reject(new Error('The disk is gone')))
  await selector.selectAll()
  expect(toast.value.text).toMatch(/^Load failed/)
  expect(chosen()).toEqual([50, false])

  setCallTransport(call)
  // Not awaited yet, so that the write happens while the rest is loading. The selection is taken
  // from the list after that: 130 + 300 = 430.
  const choosing = selector.selectAll()
  // Adds so many new entries that the list loads again while all entries are being selected.
  write('merged', 300)
  await choosing
  expect(chosen()).toEqual([430, true])
})
