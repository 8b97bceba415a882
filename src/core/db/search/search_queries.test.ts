/*
 * Checks which entries a search finds, by words, mood, tags and days. Each test fills a database
 * through `testDiary` and compares the ids or the number of entries found, mostly through
 * `findDiaries`. The clock offset is shared by all tests, so it is reset after each one.
 */
import { afterEach, expect, test } from 'vitest'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { setClockOffset, startClockAt } from '#common/time/clock.ts'
import { AppDb } from '#core/db/app_db.ts'
import { bodyOf, rowOf, testDiary } from '#core/db/test_diary.ts'

const { diary, comment, tag, rel } = rowOf

afterEach(() => setClockOffset(0))

/**
 * The bold part splits the word 'Ferry' into two inserts, so it is found only if their texts are
 * joined without a gap.
 */
const split = JSON.stringify([
  { insert: 'Fer' },
  { insert: 'ry', attributes: { bold: true } },
  { insert: '\n' },
])

// Each row gives an entry, keywords that must find it, and keywords that must not. '1%' would
// match '100%' as a LIKE pattern, but isn't part of the text. 'n"' occurs only in the JSON, where
// an escaped line break is followed by a quote.
test.each<[string, Parameters<typeof diary>[1], found: string[], missed?: string[]]>([
  [
    'a word in the middle of a Chinese sentence',
    { event: bodyOf('今天写日记写到十一点') },
    ['日记', '日记 十一'],
  ],
  [
    'any letter case of any script',
    { event: bodyOf('Москва, Straße, ΟΔΟΣ, İstanbul') },
    ['москва', 'МОСК', 'STRASSE', 'οδοσ', 'istanbul'],
  ],
  ['an accent that is a separate character', { event: bodyOf('Cafe\u0301') }, ['café']],
  [
    'characters with a meaning in SQL',
    { event: bodyOf('100% a_b \'q\' "d" c\\d') },
    ['100%', 'a_b', "'q'", '"d"', 'c\\d'],
    ['1%', 'a%b', 'aab'],
  ],
  [
    'text, but not its markup',
    { event: split, mood: 'assets/images/g_smile.png' },
    ['ferry'],
    ['insert', 'bold', 'true', 'assets', 'n"'],
  ],
  ['words of the markup if the user wrote them', { event: bodyOf('insert coin') }, ['insert']],
  [
    'location and mood',
    { event: bodyOf('a walk'), location: 'Aldersea Pier', mood: '🍲' },
    ['pier walk', '🍲'],
    ['pier swim'],
  ],
  ['a damaged body', { event: '[{"insert":"lost an' }, ['lost']],
  ['everything for an empty search', {}, ['', '   ']],
])('finds %s', async (_, values, found, missed = []) => {
  const db = await testDiary({ diaries: [diary('a', values)] })
  const finds = (keyword: string) => db.diaryPieceDao.findDiaries({ keyword }).length === 1
  // Comparing lists instead of single results makes a failure show the keywords concerned.
  expect(found.filter((keyword) => !finds(keyword))).toEqual([])
  expect(missed.filter(finds)).toEqual([])
})

test('finds a comment only if it contains all words itself', async () => {
  // Entry 'a' has one word in its body and the other in a comment, which together don't count as a
  // match.
  const db = await testDiary({
    diaries: [diary('a', { event: bodyOf('first') }), diary('b')],
    comments: [comment('1', 'a', { comment: 'second' }), comment('2', 'b', { comment: 'FIRST and Second' })],
  })
  const search = (keyword: string) => db.diaryPieceDao.findDiaries({ keyword }).map(({ id }) => id)
  expect(search('first second')).toEqual(['b'])
  expect(search('second').toSorted()).toEqual(['a', 'b'])
})

test('finds changes at once, also those of other connections', async () => {
  const db = await testDiary({ diaries: [diary('a', { event: bodyOf('old') })] })
  const finds = (keyword: string) => db.diaryPieceDao.findDiaries({ keyword }).map(({ id }) => id)
  expect(finds('old')).toEqual(['a'])

  // The temporary triggers of this connection note the change, so the next search parses the entry
  // again and its old words are gone.
  db.replace(diaryPiece, diary('a', { event: bodyOf('edited') }))
  expect([finds('old'), finds('edited')]).toEqual([[], ['a']])

  db.add({ diaries: ['a', 'b'].map((id) => diary(id, { event: bodyOf('merged') })) })
  expect(finds('merged')).toHaveLength(2)

  db.run("UPDATE vomo_diary_piece SET event = CAST(event AS BLOB) WHERE id = 'b'")
  expect(finds('merged')).toHaveLength(2)

  // The first row is the main database. A second connection to its file doesn't fire the temporary
  // triggers of the first, so the change must be noticed by `data_version` and the update times.
  const [file] = db.all<{ file: string }>('PRAGMA database_list')
  const otherConnection = AppDb.open(file?.file ?? '')
  otherConnection.replace(diaryPiece, diary('a', { event: bodyOf('strange') }))
  otherConnection.close()
  expect(finds('strange')).toEqual(['a'])
})

test('filters by mood, by tag with its child tags, and by day', async () => {
  // This is still 23:00 on the 23rd in UTC, so a search that took today from UTC would end a day
  // early and miss 'b'.
  startClockAt('2026-10-24T07:00:00+08:00')
  const day = (number: number) => CalendarDay.of(2026, 10, number)
  // Entry 'c' has a link to a deleted tag and a deleted link to 'up'. Neither counts, so it must
  // be listed as untagged.
  const db = await testDiary({
    diaries: [
      diary('a', { date: day(22), mood: '🙂' }),
      diary('b', { date: day(24) }),
      diary('c', { date: day(25) }),
    ],
    tags: [tag('up'), tag('down', { parentTagId: 'up' }), tag('gone', { parentTagId: 'up', deleted: true })],
    rels: [rel('a#down'), rel('b#up'), rel('c#gone'), rel('c#up', { tagDeleted: true })],
  })
  const { findDiaries, getOutlines } = db.diaryPieceDao
  const ids = (diaries: readonly { id: string }[]) =>
    diaries
      .map(({ id }) => id)
      .sort()
      .join('')

  expect(ids(findDiaries({ moods: ['🙂', '🙃'] }))).toBe('a')
  expect(ids(findDiaries({ tagIds: ['up'] }))).toBe('ab')
  // The tag tree works downwards only: 'up' also finds 'a' by its child tag, but 'down' doesn't
  // find 'b'.
  expect(ids(findDiaries({ tagIds: ['down'] }))).toBe('a')
  // A search without an end date includes today, even early in the morning, but no later day.
  expect(ids(findDiaries({ startDate: day(24) }))).toBe('b')
  expect(ids(findDiaries({ endDate: day(24) }))).toBe('ab')
  expect(ids(findDiaries({ tagIds: ['up'], endDate: day(22) }))).toBe('a')
  expect(ids(getOutlines({ of: 'untagged' }))).toBe('c')
})
