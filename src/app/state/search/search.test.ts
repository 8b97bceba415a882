/*
 * Drives the search state as the page does, against an in-process core whose entry table holds
 * just the rows of the test. Conditions go in through `searchInfoStateProvider`, which starts the
 * search, and ids are read back from `searchFilterDiaryProvider`, after tags, deletions and
 * filters have been applied. Tests about timing wrap `call` in another transport that gets the
 * answer at once but holds it back, so they decide when it arrives.
 */
import { expect, test, vi } from 'vitest'
import { setCallTransport } from '#app/bridge/core.ts'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { emptySearch, type SearchInfo } from '#common/records/search/search_info.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { sleep } from '#common/time/sleep.ts'
import { AppDb, type RowsByTable } from '#core/db/app_db.ts'
import { bodyOf, rowOf } from '#core/db/test_diary.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { searchDiscoverFilterProvider, searchFilterDiaryProvider } from './filtered_search_result.ts'
import { searchDiaryProvider } from './search_diary.ts'
import { searchHistoryProvider } from './search_history.ts'
import { searchInfoStateProvider } from './search_info_state.ts'

const { diary, media, tag, rel, comment } = rowOf

async function openSearch(rows: RowsByTable) {
  const { container, locator, call } = await startInProcessCore()
  const db = locator.get(AppDb)
  db.run('DELETE FROM vomo_diary_piece')
  db.add(rows)
  // `filterDiary` drops tag ids that the tag list doesn't know, so tags written straight to the
  // database must be loaded before the first search.
  await container.notifier(tagListProvider).refresh()
  const info = container.notifier(searchInfoStateProvider)
  const shown = () =>
    container
      .read(searchFilterDiaryProvider)
      .map(({ id }) => id)
      .toSorted()
      .join(' ')
  return {
    container,
    db,
    call,
    info,
    shown,
    // A started search is `loading` at once, so a `value` seen here can't be left over from the
    // previous one. Early partial results don't end the wait either.
    async search(changes: Partial<SearchInfo>) {
      info.updateToReSearch({ ...emptySearch, ...changes })
      await vi.waitFor(() => expect(container.read(searchDiaryProvider).status).toBe('value'))
      return shown()
    },
  }
}

/**
 * `b` has the word only in its location and has no text. The picture of `c` is deleted, so `c`
 * must not count as having media. `a` bears `trips` and also two of its children, which must not
 * count it twice.
 */
const trip = {
  diaries: [
    diary('a', { event: bodyOf('sea'), mood: '🙂', location: 'Pier' }),
    diary('b', { event: bodyOf(''), location: 'by the sea', mood: '🙂', weather: 'rain' }),
    diary('c', { event: bodyOf('sea and hut'), location: 'Pier', date: CalendarDay.of(2024, 3, 6) }),
    diary('d', { event: bodyOf('hut') }),
  ],
  medias: [media('b.mp4', { diary: 'b' }), media('c.jpg', { diary: 'c', deleted: true })],
  tags: [
    tag('trips'),
    tag('boats', { parentTagId: 'trips' }),
    tag('huts', { parentTagId: 'trips' }),
    tag('work'),
  ],
  rels: [
    rel('a#boats'),
    rel('a#huts'),
    rel('a#trips'),
    rel('b#boats'),
    rel('b#work'),
    rel('c#huts'),
    rel('d#trips'),
  ],
}

test('shows for each filter how many entries it leaves', async () => {
  const { container, info, search, shown } = await openSearch(trip)
  expect(await search({ keyword: 'SEA' })).toBe('a b c')
  const discover = container.read(searchDiscoverFilterProvider)
  // `trips` counts `a` once, `b` through `boats` and `c` through `huts`. `work` is in the map too,
  // hence the loose comparison.
  expect([...discover.tag]).toEqual(
    expect.arrayContaining([
      ['trips', 3],
      ['boats', 2],
      ['huts', 2],
    ]),
  )
  for (const filterType of ['tag', 'mood', 'location', 'weather'] as const) {
    for (const [name, count] of discover[filterType]) {
      // `removeFilter` compares by identity, so the same object has to be added and removed.
      const filter = { filterType, name }
      info.addFilter(filter)
      expect(shown().split(' '), name).toHaveLength(count)
      info.removeFilter(filter)
    }
  }
  // Tag and mood each leave `a` and `b`, and the rain leaves only `b`. The counts are then taken
  // from `b` alone.
  info.addFilter({ filterType: 'tag', name: 'boats' })
  info.addFilter({ filterType: 'mood', name: '🙂' })
  info.addFilter({ filterType: 'weather', name: 'rain' })
  expect(shown()).toBe('b')
  expect(container.read(searchDiscoverFilterProvider).tag.get('work')).toBe(1)
})

// Tag names are searched only if tags are chosen: with `trips`, `hut` also finds `a` through its
// tag `huts`. Without `tagIds` it would find just `c` and `d`.
test.each<[string, Partial<SearchInfo>, string]>([
  ['both tags', { tagIds: ['boats', 'huts'] }, 'a'],
  ['one of the tags', { tagIds: ['boats', 'huts'], tagOr: true }, 'a b c'],
  ['a tag and its children', { tagIds: ['trips'] }, 'a b c d'],
  ['a tag alone', { tagIds: ['trips'], containsSecondaryTags: false }, 'a d'],
  ['a mood', { moods: ['🙂'] }, 'a b'],
  ['entries with pictures', { keyword: 'sea', displayType: 'justImage' }, 'b'],
  ['entries with words', { keyword: 'sea', displayType: 'justEvent' }, 'a c'],
  ['a day', { startDate: CalendarDay.of(2024, 3, 6) }, 'c'],
  ['a word that is also the name of a tag', { keyword: 'hut', tagIds: ['trips'] }, 'a c d'],
  ['nothing', {}, ''],
])('finds the entries of a search for %s', async (_, asked, expected) => {
  const { search } = await openSearch(trip)
  expect(await search(asked)).toBe(expected)
})

test('ignores the result of an earlier search', async () => {
  const { container, call, info, shown } = await openSearch(trip)
  // Functions that release the held answers, by keyword. Calls whose first argument has no keyword
  // aren't delayed.
  const late = new Map<unknown, () => void>()
  setCallTransport(async (name, args) => {
    const answer = await call(name, args)
    const { keyword } = (args[0] ?? {}) as { keyword?: string }
    if (keyword) await new Promise<void>((resolve) => late.set(keyword, resolve))
    return answer
  })
  info.search('sea')
  info.search('hut')
  await vi.waitFor(() => expect(late.size).toBe(2))
  // Until a search has ended, the page must not say that nothing was found.
  expect(container.read(searchDiaryProvider).value).toBeUndefined()
  late.get('hut')?.()
  await vi.waitFor(() => expect(shown()).toBe('c d'))
  late.get('sea')?.()
  // The late answer must change nothing, so there is no new state to wait for, only time to give
  // it.
  await sleep(20)
  expect(shown()).toBe('c d')

  // While the user is typing a new search text, the results for the previous text are out of date.
  late.clear()
  info.search('sea')
  await vi.waitFor(() => expect(late.size).toBe(1))
  info.updateKeyword('sea s')
  late.get('sea')?.()
  await sleep(20)
  // Only searched texts enter the history, so `sea s` is missing, and the repeated `sea` moves to
  // the front instead of appearing twice.
  expect([shown(), container.read(searchHistoryProvider)]).toEqual(['', ['sea', 'hut']])
})

test('updates the result when its entries change', async () => {
  const { db, container, search, shown } = await openSearch({
    ...trip,
    comments: [comment('1', 'd', { comment: 'sea' })],
  })
  container.listen(searchDiaryProvider, () => {})
  expect(await search({ keyword: 'sea' })).toBe('a b c d')
  // `a` disappears because the core no longer returns it, and `b` is replaced in its place by the
  // entry with the new mood. `d` was found only through its comment and stays without it.
  db.diaryPieceDao.markDiariesDeleted(['a'], true, 9 as never)
  db.diaryPieceDao.updateDiaryPieceMood(['b'], '😴', 9 as never)
  db.diaryCommentDao.deleteComment('1')
  // An entry that the user has just changed stays in the result, even if the change has removed the searched word.
  await vi.waitFor(() => expect(shown()).toBe('b c d'))
  expect(container.read(searchDiscoverFilterProvider).mood.get('😴')).toBe(1)
})

test('shows the first results early, in both sort orders', async () => {
  const many = Array.from({ length: 1001 }, (_, index) =>
    diary(`many${index}`, { event: bodyOf('sea'), date: CalendarDay.of(2024, 1, 1 + index) }),
  )
  const { container, call, info } = await openSearch({ diaries: many })
  let answers = 0
  let sendRest = () => {}
  setCallTransport(async (name, args) => {
    const answer = await call(name, args)
    // With 60 or more hits a search asks twice, for the first 60 and then for all. Every second
    // answer therefore waits for `sendRest`.
    if (name.endsWith('findDiaries') && ++answers % 2 === 0)
      await new Promise<void>((resolve) => {
        sendRest = resolve
      })
    return answer
  })
  const shown = () => container.read(searchFilterDiaryProvider).map(({ id }) => id)
  for (const [orderType, first] of [
    ['byAddTimeDesc', 'many1000'],
    ['byAddTime', 'many0'],
  ] as const) {
    info.updateToReSearch({ ...emptySearch, keyword: 'sea', orderType })
    // The first query must already start at the right end: the newest 60 sorted ascending would
    // begin with `many941`.
    await vi.waitFor(() => expect(shown()[0]).toBe(first))
    expect(shown()).toHaveLength(60)
    expect(container.read(searchDiaryProvider).value?.isWhole).toBe(false)
    sendRest()
    await vi.waitFor(() => expect(shown()).toHaveLength(1001))
    expect(shown()[0]).toBe(first)
    info.search('')
  }
})
