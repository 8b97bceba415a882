/*
 * Performs 60 random actions per seed on the home page's list and the heat map while the core's
 * answers arrive late, then waits until both agree with the database. The actions, their arguments
 * and the delays draw from the same generator, so an additional draw anywhere shifts the later
 * choices of a seed.
 */
import { expect, test, vi } from 'vitest'
import { setCallTransport } from '#app/bridge/core.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { heatMapInfoProvider } from '#app/state/calendar/heat_map_info.ts'
import { deletedDiariesProvider } from '#app/state/entries/entries_being_deleted.ts'
import { HomeDiaryType, HomeEntryList } from '#common/records/home/home_entry_lists.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'
import { sleep } from '#common/time/sleep.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { AppDb } from '#core/db/app_db.ts'
import { rowOf } from '#core/db/test_diary.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { homePageStateProvider } from './chosen_home_list.ts'
import { homeDiaryListProvider } from './home_diary_list.ts'
import { homeQueryProvider } from './home_query.ts'

/** Returns a random number generator. The same seed always gives the same numbers. */
function randomOf(seed: number) {
  let state = seed
  return (below: number) => {
    // `>>> 0` keeps the state between 0 and 2^32 - 1, so the result is an integer from 0 to `below
    // - 1`. Seed 1 gives the state 1015568748, about 0.236 of the range: `random(30)` would return
    // 7.
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0
    return Math.floor((state / 2 ** 32) * below)
  }
}

/** The last seed once made this test fail, so it is kept. */
const seeds = [...Array.from({ length: 12 }, (_, index) => index + 1), 1199]

test.each(seeds)(
  'shows the content of the database after random actions and delays: seed %i',
  async (seed) => {
    const random = randomOf(seed)
    const { container, locator, call } = await startInProcessCore()
    const db = locator.get(AppDb)
    const list = container.notifier(homeDiaryListProvider)
    const deleted = container.notifier(deletedDiariesProvider)
    const home = container.notifier(homePageStateProvider)
    container.notifier(heatMapInfoProvider)
    const today = TimeHelper.getUtcDate()
    // Today or one of the three days before it. With so few days, entries often land on the
    // selected day or move away from it.
    const someDay = () => CalendarDay.addDays(today, -random(4))
    let count = 0
    // Adds 1 to 30 entries. `count` runs on across calls, so no id repeats.
    const write = () =>
      db.add({
        diaries: Array.from({ length: 1 + random(30) }, () =>
          rowOf.diary(`e${count++}`, { date: someDay(), star: random(3), time: random(9e12) as Instant }),
        ),
      })
    // May pick an entry that was already deleted.
    const someEntry = () => `e${random(count)}`
    write()
    // Delays some answers of the core. An answer contains the state at the time of the request, but may arrive much later.
    setCallTransport(async (name, args) => {
      const answer = await call(name, args)
      if (random(2)) await sleep(random(40))
      return answer
    })

    const modes = [HomeEntryList.calendar, HomeEntryList.all, HomeEntryList.starred, HomeEntryList.untagged]
    // The UPDATE goes straight to the database, so the list has to notice that change without
    // being told by a notifier.
    const actions = [
      write,
      () => home.update(HomeDiaryType.valueOf(modes[random(4)] as HomeEntryList), false),
      () => container.notifier(calendarDateProvider).updateDate(someDay()),
      () => void list.loadMore(),
      () => void list.refresh(),
      () => void container.notifier(heatMapInfoProvider).refresh(),
      () =>
        void deleted.delete(
          [someEntry()],
          random(2) ? (remove) => sleep(random(60)).then(remove) : undefined,
        ),
      () =>
        db.run(
          'UPDATE vomo_diary_piece SET date = ?, star = ? WHERE id = ?',
          someDay(),
          random(3),
          someEntry(),
        ),
      () => sleep(random(60)),
    ]
    // Actions that start with `void` aren't waited for, so loads and deletions of several steps
    // overlap.
    for (let step = 0; step < 60; step++) await actions[random(actions.length)]?.()

    // A timeline may be loaded only in part, so the database is asked for as many entries as the
    // list holds. Other queries are compared in full.
    const outlinesOf = (count: number) => {
      const wanted = container.read(homeQueryProvider)
      if (!wanted) throw new Error('Nothing is listed')
      return db.diaryPieceDao.getOutlines(wanted.of === 'timeline' ? { ...wanted, count } : wanted)
    }
    await vi.waitFor(() => {
      const { diaries } = container.read(homeDiaryListProvider)
      const byId = (a: { id: string }, b: { id: string }) => (a.id < b.id ? -1 : 1)
      // The list appends changed entries at its end, so both sides are sorted by id before the
      // comparison.
      expect(diaries.toSorted(byId)).toEqual(outlinesOf(diaries.length).toSorted(byId))
      const days = [...container.read(heatMapInfoProvider).values()].toSorted((a, b) => a.date - b.date)
      expect(days).toEqual(db.diaryPieceDao.getCalendarInfo())
    })
  },
)
