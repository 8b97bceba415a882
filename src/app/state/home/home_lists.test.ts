/*
 * Tests the state behind the home page, without any user interface, against a core that runs in
 * the same process and has its own database. openHome fills the database, loads the first list and
 * hands out helpers: a test chooses a mode with lists, the state loads what belongs to it, and
 * becomes polls until the expected ids show. Direct checks of shown() are for what must be visible
 * without waiting, or must still be there after a wait. To provoke delays and failures, tests
 * replace the call transport or make the database refuse writes.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setCallTransport } from '#app/bridge/core.ts'
import { toast } from '#app/layers/toast_helper.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { heatMapInfoProvider } from '#app/state/calendar/heat_map_info.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { diaryCacheProvider } from '#app/state/entries/diary_cache.ts'
import { deletedDiariesProvider } from '#app/state/entries/entries_being_deleted.ts'
import { pinDiaryListViewModelProvider } from '#app/state/entries/pin_diary_list_view_model.ts'
import { pinDiaryViewModelProvider } from '#app/state/entries/pin_diary_view_model.ts'
import { secondaryConfigStateProvider } from '#app/state/preferences/calendar_and_editor_preferences.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { RemoteError } from '#common/calls/message.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { HomeDiaryType, HomeEntryList } from '#common/records/home/home_entry_lists.ts'
import type { HomePageConfig } from '#common/records/home/home_page_config.ts'
import type { DiaryPieceData } from '#common/tables/entry_table.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { setClockOffset, startClockAt } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { sleep } from '#common/time/sleep.ts'
import { AppDb, type RowsByTable } from '#core/db/app_db.ts'
import { bodyOf, rowOf } from '#core/db/test_diary.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { homePageStateProvider } from './chosen_home_list.ts'
import { homeDiaryListProvider } from './home_diary_list.ts'
import { homeTitleProvider } from './home_title.ts'
import { homeDiaryListViewModelProvider } from './sorted_home_list.ts'

/**
 * Must be the day at which beforeEach starts the clock, because the calendar has the current day
 * selected at first and many tests expect the entries of that day.
 */
const today = CalendarDay.of(2026, 10, 24)
const { comment, rel, tag } = rowOf

beforeEach(() => startClockAt('2026-10-24T21:36:00+08:00'))
afterEach(() => setClockOffset(0))

/** Creates the row of an entry for this day and hour. */
const entry = (id: string, day: string | CalendarDay, hour = 9, values: Partial<DiaryPieceData> = {}) => {
  // A day is held as midnight UTC, and Date.parse reads a date without a time as UTC too.
  const date = typeof day === 'string' ? (Date.parse(day) as CalendarDay) : day
  const at = new Date(date)
  // Takes the UTC parts of the day and joins them as local time. '2025-10-24' with hour 8 becomes
  // 08:00 on October 24 in the time zone of the machine. Local getters would return October 23
  // west of Greenwich.
  const time = new Date(at.getUTCFullYear(), at.getUTCMonth(), at.getUTCDate(), hour).getTime() as Instant
  return rowOf.diary(id, { date, time, ...values })
}

/** Opens a diary that has only these entries, and returns the state of the home page. */
async function openHome(rows: RowsByTable = {}) {
  const real = await startInProcessCore()
  const { container, locator } = real
  const db = locator.get(AppDb)
  // The tests compare complete lists of ids, so entries that the core may already contain have to
  // go before the rows are added.
  db.run('DELETE FROM vomo_diary_piece')
  db.add(rows)
  const home = container.notifier(homePageStateProvider)
  const list = container.notifier(homeDiaryListProvider)
  const shown = () => container.read(homeDiaryListViewModelProvider).map(({ id }) => id)
  container.notifier(heatMapInfoProvider)
  // The rows went straight into the database, so the list is loaded here, and a test can rely on a
  // first result as soon as openHome returns.
  await list.refresh()
  return {
    ...real,
    db,
    home,
    list,
    shown,
    whole: async (id: string) => db.diaryPieceDao.queryDiaryById(id) as Diary,
    days: () => [...container.read(heatMapInfoProvider)].map(([day, { count }]) => [day, count]),
    lists: (type: HomeEntryList, id = '') => home.update(HomeDiaryType.of({ type, id }), false),
    /** Waits until the home page shows exactly the entries with these ids. */
    becomes: (ids: readonly string[]) => vi.waitFor(() => expect(shown()).toEqual(ids)),
  }
}

test('lists the right entries in the right order for every mode', async () => {
  const { container, home, lists, becomes } = await openHome({
    diaries: [
      entry('morning', today, 7, { star: 2 }),
      entry('evening', today, 19),
      entry('ahead', '2026-10-31', 9, { isCapsule: true }),
      entry('opened', '2025-03-01', 9, { isCapsule: true, star: 4 }),
      entry('last year', '2025-10-24', 8, { star: 4 }),
      entry('long ago', '1969-10-24', 9, { star: 0.5 }),
      entry('deleted', today, 9, { deleted: true, star: 5 }),
    ],
    comments: [
      comment('1', 'long ago', { createTime: 30 as Instant }),
      comment('2', 'last year', { createTime: 10 as Instant }),
      comment('3', 'last year', { createTime: 20 as Instant }),
      comment('4', 'morning', { createTime: 99 as Instant, deleted: true }),
    ],
    tags: [tag('work'), tag('plans', { parentTagId: 'work' }), tag('gone', { deleted: true })],
    rels: [rel('morning#plans'), rel('opened#work'), rel('evening#gone'), rel('last year#work')],
  })
  // This entry is from 2025-03-01, yet as a pinned one it comes first in the calendar, the
  // timeline and the list of a tag. In the other modes below it is sorted like the rest, or
  // absent.
  await container.notifier(pinDiaryViewModelProvider).addDiary('opened')
  await container.ready(pinDiaryListViewModelProvider)

  // The order of these rows matters: a changed setting stays in force for the rows after it, so a
  // row without changes stands before those that change the order of its mode. 'evening' counts as
  // untagged because its tag is deleted, and 'morning' belongs to 'work' through the child tag
  // 'plans'. The deleted comment doesn't bring 'morning' into the commented list.
  const orders: [HomeEntryList | 'work', Partial<HomePageConfig>, string][] = [
    [HomeEntryList.calendar, {}, 'opened, evening, morning'],
    [HomeEntryList.all, {}, 'opened, evening, morning, last year, long ago'],
    [
      HomeEntryList.all,
      { allDiaryOrder: 'byTimeToNow' },
      'opened, long ago, last year, morning, evening, ahead',
    ],
    [HomeEntryList.thisDayThatYear, {}, 'evening, morning, last year, long ago'],
    [
      HomeEntryList.thisDayThatYear,
      { thisDayThatYearOrder: 'byTimeToNow' },
      'long ago, last year, morning, evening',
    ],
    [HomeEntryList.capsules, {}, 'ahead, opened'],
    [HomeEntryList.commented, {}, 'last year, long ago'],
    [HomeEntryList.commented, { commentOrder: 'byCommentTimeToPast' }, 'long ago, last year'],
    [HomeEntryList.commented, { commentOrder: 'byCommentTimeToNow' }, 'last year, long ago'],
    [HomeEntryList.starred, {}, 'long ago, morning, last year, opened'],
    [HomeEntryList.untagged, { noTagDiaryOrder: 'byTimeToNow' }, 'long ago, evening, ahead'],
    [HomeEntryList.calendarFive, {}, 'evening, morning, last year, long ago'],
    ['work', {}, 'opened, morning, last year'],
  ]
  for (const [mode, config, ids] of orders) {
    if (mode === 'work') lists(HomeEntryList.tag, 'work')
    else lists(mode)
    // Object.entries loses the types of the keys. The cast to one field name satisfies the
    // compiler, while at run time the row's own field is changed.
    for (const [field, value] of Object.entries(config)) home.change(field as 'allDiaryOrder', value as never)
    await becomes(ids.split(', '))
  }

  lists(HomeEntryList.starred)
  // Compares the stars of an entry with 2. A starOp of 1 keeps those with more, here the two with
  // 4 stars, of which the newer comes first; -1 keeps those with fewer, here 0.5; and 0 keeps
  // exactly 2.
  const stars = { starFilter: 'starCount', star: 2 } as const
  for (const [order, starOp, ids] of [
    ['byStarCountDesc', 1, ['last year', 'opened']],
    ['byDiaryTimeToPast', -1, ['long ago']],
    ['byDiaryTimeToNow', 0, ['morning']],
  ] as const) {
    home.changeStarConfig({ ...stars, order, starOp })
    await becomes(ids)
  }
  // Turns the order within a day around: hour 7 now comes before hour 19, while the pinned entry
  // stays on top.
  container.notifier(diaryConfigStateProvider).change('showTimeLineDesc', false)
  lists(HomeEntryList.calendar)
  await becomes(['opened', 'morning', 'evening'])
})

test('switches to the new day and year at midnight', async () => {
  startClockAt('2026-12-31T23:59:50+08:00')
  const { container, lists, becomes } = await openHome({
    diaries: [entry('eve', '2025-12-31'), entry('new year', '2026-01-01'), entry('ahead', '2027-01-01')],
  })
  // Has to be read here, while the calendar is still the mode and December 31 still lies in the
  // current year.
  const title = container.read(homeTitleProvider)
  lists(HomeEntryList.thisDayThatYear)
  await becomes(['eve'])

  startClockAt('2027-01-01T00:00:05+08:00')
  // Has the current day computed again from the moved clock. The list must then ask for January 1
  // instead of December 31, without the mode being chosen again.
  container.invalidate(todayProvider)
  await becomes(['ahead', 'new year'])
  lists(HomeEntryList.calendar)
  // The selected day is now one of last year, so the title contains the year.
  expect([title, container.read(homeTitleProvider)]).toEqual(['Dec 31 Thu', '12/31/2026 Thu'])
})

test('ignores a late result of a previous list', async () => {
  const { call, list, home, lists, becomes, shown } = await openHome({
    diaries: [entry('today', today), entry('starred', '2026-10-20', 9, { star: 3 })],
  })
  const late: (() => void)[] = []
  setCallTransport(async (name, args) => {
    // Asks the core first and delays just the delivery, so the held answer is a complete result
    // that arrives too late.
    const answer = await call(name, args)
    const wanted = (args[0] as { of?: string } | undefined)?.of
    if (wanted === 'starred') await new Promise<void>((resolve) => late.push(resolve))
    return answer
  })
  lists(HomeEntryList.starred)
  // Makes sure that the request for the starred entries is under way before another mode is
  // chosen. Otherwise there might be no late answer to ignore.
  await vi.waitFor(() => expect(late).toHaveLength(1))
  // Until the next list is loaded, the entries of the previous list stay.
  expect(shown()).toEqual(['today'])
  lists(HomeEntryList.all)
  await becomes(['today', 'starred'])
  // Releases the starred answer after the timeline is shown. If it were accepted, 'today' would
  // vanish from the list.
  late.pop()?.()
  await list.loadMore()
  expect(shown()).toEqual(['today', 'starred'])

  // Three modes are chosen without waiting in between, and the last one must win, whatever the
  // earlier two still deliver.
  home.setAsTag('nothing', false)
  lists(HomeEntryList.all)
  lists(HomeEntryList.calendar)
  await becomes(['today'])
})

test('loads every entry once, also when entries are added between pages', async () => {
  // 120 entries share one day, and five of them share each hour. A page of 50 therefore ends in
  // the middle of the day, where the day alone can't tell which entries have been loaded.
  const crowded = Array.from({ length: 120 }, (_, i) => entry(`crowded ${i}`, '2026-10-10', i % 24))
  // One entry a day, from September 24 backwards, so their order in the array is also the expected
  // order in the list.
  const older = Array.from({ length: 70 }, (_, i) => entry(`older ${i}`, CalendarDay.addDays(today, -30 - i)))
  const { db, whole, list, lists, shown } = await openHome({ diaries: [...crowded, ...older] })
  lists(HomeEntryList.all)
  await vi.waitFor(() => expect(shown()).toHaveLength(50))

  // One entry is newer than the loaded page and the other is older than everything. The second
  // goes to the end at once, although the pages before it are still to come, and must not be added
  // again when the last page brings it.
  db.add({ diaries: [entry('new', today), entry('old', '1980-01-01')] })
  list.addDiary(await whole('new'))
  list.addDiary(await whole('old'))
  expect(shown()[0]).toBe('new')
  expect(shown().at(-1)).toBe('old')
  // After the first 50, there are 141 entries left including 'old', which is three pages. The six
  // calls go beyond that, and those past the end must add nothing.
  for (let page = 0; page < 5; page++) {
    // Two requests at the same time load two pages, and no entry appears twice.
    await Promise.all([list.loadMore(), page === 2 && list.loadMore()])
    expect(new Set(shown()).size).toBe(shown().length)
  }
  expect(shown()).toHaveLength(192)
  // Entries with the same time have no order that the test could prescribe, so the crowded ones
  // are compared with themselves. What counts is that they stand between 'new' and the older ones.
  expect(shown()).toEqual([
    'new',
    ...shown().filter((id) => id.startsWith('crowded')),
    ...older.map(({ id }) => id),
    'old',
  ])

  // Another device has added so many entries that the list loads again. It keeps the pages that were loaded.
  db.add({ diaries: Array.from({ length: 300 }, (_, i) => entry(`merged ${i}`, '2026-10-09')) })
  // The merged entries are one day older than the crowded ones. Among the newest 192 there is room
  // for 71 of them, after 'new' and the 120 crowded ones.
  await vi.waitFor(() => expect(shown().some((id) => id.startsWith('merged'))).toBe(true))
  expect(shown()).toHaveLength(192)
})

test('shows a new entry at once and switches to its day, but not for a time capsule', async () => {
  const { db, container, whole, list, lists, shown, becomes, days } = await openHome({
    diaries: [entry('first', today)],
  })
  // Stores the row before telling the list, because whole reads the entry back from the database.
  const write = async (...row: Parameters<typeof entry>) => {
    db.add({ diaries: [entry(...row)] })
    list.addDiary(await whole(row[0]))
  }
  await write('second', today, 20)
  // The entry must show at once, because the editor is closing.
  expect(shown()).toEqual(['second', 'first'])
  await write('capsule', '2027-01-01', 9, { isCapsule: true })
  await write('yesterday', '2026-10-23')
  await becomes(['yesterday'])
  expect(container.read(calendarDateProvider)).toBe(CalendarDay.of(2026, 10, 23))

  // A changed entry stays visible until the list loads again, even if it no longer belongs to the list.
  lists(HomeEntryList.starred)
  await becomes([])
  await write('star', today, 8, { star: 4 })
  await becomes(['star'])
  // Changes the row behind the back of the list, so that the entry has no stars when updateDiary
  // passes it on.
  db.run('UPDATE vomo_diary_piece SET star = 0 WHERE id = ?', 'star')
  list.updateDiary(await whole('star'))
  // Leaves time for an unwanted reload, which would remove the entry.
  await sleep(100)
  expect(shown()).toEqual(['star'])
  await list.refresh()
  expect(shown()).toEqual([])
  // Today has 'first', 'second' and 'star', which lost its stars but still exists. arrayContaining
  // leaves the order of the days open.
  expect(days()).toEqual(
    expect.arrayContaining([
      [today, 3],
      [CalendarDay.of(2026, 10, 23), 1],
      [CalendarDay.of(2027, 1, 1), 1],
    ]),
  )
})

test('hides a deleted entry at once, and shows it again if deleting fails', async () => {
  const { db, container, shown, becomes, days } = await openHome({
    diaries: [entry('a', today, 8), entry('b', today, 9)],
  })
  await container.notifier(heatMapInfoProvider).refresh()
  const pins = container.notifier(pinDiaryViewModelProvider)
  // Without the pin, 'b' would come first, as it is an hour later.
  await pins.addDiary('a')
  await becomes(['a', 'b'])

  // SQLite now refuses writes but still answers queries, so deleting fails while the list can be
  // read.
  db.run('PRAGMA query_only = ON')
  const leaving = container.notifier(deletedDiariesProvider)
  // Not awaited yet, so that the next check sees the list while the deletion is still running.
  const deleting = leaving.delete(['b'])
  expect(shown()).toEqual(['a'])
  expect(await deleting).toBe(false)
  expect(toast.value.text).toMatch(/^Delete failed: /)
  await becomes(['a', 'b'])

  db.run('PRAGMA query_only = OFF')
  // Deleting a pinned entry must also remove its pin, which is checked below.
  expect(await leaving.delete(['a'])).toBe(true)
  await becomes(['b'])
  expect(pins.isPinned('a')).toBe(false)
  await vi.waitFor(() => expect(days()).toEqual([[today, 1]]))
})

test('deletes an entry before its card has disappeared, and shows it again when it is restored', async () => {
  const { db, container, shown, becomes } = await openHome({
    diaries: [entry('a', today, 8), entry('b', today, 9)],
  })
  const isDeleted = () => db.diaryPieceDao.queryDeletedDiariesByIds(['b']).length === 1
  // The callback decides when the entry leaves the list. Here it calls remove after 400 ms, as a
  // card would after its animation.
  const deleting = container
    .notifier(deletedDiariesProvider)
    .delete(['b'], (remove) => sleep(400).then(remove))
  // The limit of 300 ms is shorter than those 400 ms, so this passes only if the database is
  // changed without waiting for the card.
  await vi.waitFor(() => expect(isDeleted()).toBe(true), { timeout: 300 })
  await sleep(150)
  expect(shown()).toEqual(['b', 'a'])
  await deleting
  expect(shown()).toEqual(['a'])
  // Restores the entry directly in the database. The list isn't told by the test and has to notice
  // the change itself.
  db.diaryPieceDao.markDiariesDeleted(['b'], false, Date.now() as Instant)
  await becomes(['b', 'a'])
})

test("opens every list on a full disk, although the mode can't be stored", async () => {
  const { call, lists, becomes, shown } = await openHome({
    diaries: [entry('a', today), entry('b', '2026-10-01')],
  })
  let refused = 0
  // Fails the storing of settings and passes other calls on, so that lists can still be loaded.
  setCallTransport(async (name, args) => {
    if (name !== 'settings.put') return call(name, args)
    refused++
    throw new RemoteError('AppException', 'full', 'errorNoSpace')
  })
  lists(HomeEntryList.all)
  await becomes(['a', 'b'])
  // Proves that storing was really attempted; without this, the test could pass with no failure at
  // all.
  expect(refused).toBeGreaterThan(0)
  // Gives the failed call time to undo the chosen mode, which must not happen.
  await sleep(50)
  expect(shown()).toEqual(['a', 'b'])
})

test("switches to the calendar if the tag of the list is gone, and doesn't restore the selected day", async () => {
  const { container, settings, lists, becomes } = await openHome({
    diaries: [entry('a', today), entry('b', '2026-10-01')],
    tags: [tag('t'), tag('other')],
    rels: [rel('b#t')],
  })
  const tags = container.notifier(tagListProvider)
  await tags.refresh()
  lists(HomeEntryList.tag, 't')
  await becomes(['b'])
  container.notifier(calendarDateProvider).changeSelectedDay(CalendarDay.of(2026, 10, 3))

  // Stands for a restart: the second core receives the stored mode but has its own database.
  const next = await startInProcessCore({
    settings: { home_page_config: settings.get('home_page_config') ?? '' },
  })
  // October 3 was selected before, but the selected day isn't restored with the mode.
  expect(next.container.read(calendarDateProvider)).toBe(today)
  // The tag is still accepted here, because the tags haven't been loaded and nothing shows yet
  // that it is gone.
  expect(next.container.read(homePageStateProvider).homeDiaryType.id).toBe('t')
  // The database of the new core doesn't contain this tag, so the home page returns to the calendar.
  await next.container.notifier(tagListProvider).refresh()
  expect(next.container.read(homePageStateProvider).homeDiaryType.type).toBe(HomeEntryList.calendar)
})

test('saves only the changed column, even if the caller has an old version', async () => {
  const { db, container, whole } = await openHome({
    diaries: [entry('a', today, 9, { event: bodyOf('old') })],
  })
  const known = container.notifier(diaryCacheProvider)
  const old = await whole('a')
  // Stores a newer text past the cache, which makes the entry in old outdated.
  db.diaryPieceDao.saveDiary({ ...old, event: bodyOf('new') }, old)
  // Passes the outdated entry on purpose. If the whole entry were written, the text would go back
  // to 'old'.
  await known.change(old, { blur: true })
  expect(await whole('a')).toMatchObject({ event: bodyOf('new'), blur: true })
  expect(container.read(diaryCacheProvider).get('a')).toEqual(await whole('a'))

  // A ticked checkbox belongs to the text in which it was ticked. If the stored text is a different one by now, nothing is
  // changed.
  await known.change(old, { event: bodyOf('ticked') }, old.event)
  expect(container.read(diaryCacheProvider).get('a')?.event).toBe(bodyOf('new'))
  await known.change(old, { event: bodyOf('ticked') }, bodyOf('new'))
  expect(await whole('a')).toMatchObject({ event: bodyOf('ticked') })

  db.run('PRAGMA query_only = ON')
  // The cache must show the change before the write is finished, and take it back when the write
  // fails.
  const changing = known.change(await whole('a'), { blur: false })
  expect(container.read(diaryCacheProvider).get('a')?.blur).toBe(false)
  await changing
  expect(container.read(diaryCacheProvider).get('a')?.blur).toBe(true)
})

test('limits the calendar to a tag only if that is turned on', async () => {
  const { db, container, home, lists, days } = await openHome({
    diaries: [entry('a', today), entry('b', today), entry('c', '2026-10-01')],
    tags: [tag('t')],
    rels: [rel('b#t')],
  })
  const all = [
    [CalendarDay.of(2026, 10, 1), 1],
    [today, 2],
  ]
  const become = (expected: unknown) => vi.waitFor(() => expect(days()).toEqual(expected))
  await container.notifier(heatMapInfoProvider).refresh()
  lists(HomeEntryList.tag, 't')
  await become(all)
  container.notifier(secondaryConfigStateProvider).change('tagCalendar', true)
  await become([[today, 1]])
  // Tagging another entry must reach the calendar without a refresh by the test.
  db.add({ rels: [rel('c#t')] })
  await become([
    [today, 1],
    [CalendarDay.of(2026, 10, 1), 1],
  ])
  // Filters the tag's list, so that it shows only one day, at first the latest.
  await home.toggleTagFilter()
  expect(container.read(calendarDateProvider)).toBe(today)
  expect(container.read(homeDiaryListViewModelProvider).map(({ id }) => id)).toEqual(['b'])
  // The list is checked right after this without waiting: both entries of the tag are loaded, and
  // just the visible day changes.
  container.notifier(calendarDateProvider).changeSelectedDay(CalendarDay.of(2026, 10, 1))
  expect(container.read(homeDiaryListViewModelProvider).map(({ id }) => id)).toEqual(['c'])
  lists(HomeEntryList.calendar)
  await vi.waitFor(() => expect(days()).toHaveLength(2))
})
