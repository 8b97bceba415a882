import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import Database from 'better-sqlite3'
import { timelinePageSize } from '#common/records/entry_lists/entry_list_query.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { AppDb } from '#core/db/app_db.ts'
import { makeSampleDiary } from '../make_sample_diary.ts'
import { medianDuration, printComparison } from './measure.ts'

/**
 * Returns SQL statements that select the rows of some entries and everything that belongs to them. `ids` is a list or a query
 * of the entries' ids.
 */
const rowsOf = (ids: string) => [
  `SELECT * FROM vomo_diary_piece WHERE id IN (${ids})`,
  `SELECT * FROM diary_media WHERE deleted = 0 AND diary IN (${ids})`,
  `SELECT * FROM vomo_diary_piece_tag_rel WHERE diary_deleted = 0 AND tag_deleted = 0 AND piece_id IN (${ids})`,
  `SELECT * FROM vomo_diary_comment WHERE deleted = 0 AND diary IN (${ids})`,
  `SELECT * FROM diary_media WHERE deleted = 0 AND comment IN (
    SELECT id FROM vomo_diary_comment WHERE deleted = 0 AND diary IN (${ids}))`,
]

const live = 'SELECT id FROM vomo_diary_piece WHERE deleted = 0'

/** Measures the queries that users wait for, compared with plain SQL statements for the same columns. */
export async function benchDatabaseQueries(count: number): Promise<void> {
  const home = await mkdtemp(join(tmpdir(), 'diary-'))
  await makeSampleDiary(home, { count })
  const file = join(home, 'documents/db.sqlite')
  const db = AppDb.open(file)
  const bare = new Database(file)
  const { diaryPieceDao, diaryMediaDao, diaryTagRelDao } = db
  const today = TimeHelper.getUtcDate()
  const firstPage = () =>
    diaryPieceDao.getOutlines({ of: 'timeline', newestFirst: true, after: null, count: timelinePageSize })
  const { id } = firstPage()[25] ?? { id: '' }

  const compare = async (what: string, times: number, task: () => unknown, statements: readonly string[]) => {
    const prepared = statements.map((statement) => bare.prepare(statement))
    const taken = await medianDuration(task, times)
    const plain = await medianDuration(() => prepared.map((statement) => statement.all()), times)
    printComparison(what, taken, plain, 'the plain SQL statements')
  }

  await compare('one entry', 1000, () => diaryPieceDao.queryDiaryById(id), rowsOf(`'${id}'`))
  await compare(
    'the home page of 50 entries',
    200,
    () => diaryPieceDao.queryDiariesByIds(firstPage().map(({ id }) => id)),
    rowsOf(`SELECT id FROM (${live} AND date <= ${today} ORDER BY date DESC LIMIT 50)`),
  )
  await compare('all entries', 9, () => diaryPieceDao.getDiaries(), rowsOf(live))
  await compare('the calendar', 25, () => diaryPieceDao.getCalendarInfo(), [
    'SELECT date, time, mood, word_count FROM vomo_diary_piece WHERE deleted = 0',
    'SELECT diary, path, thumbnail_path, media_type, calendar_date, position FROM diary_media WHERE deleted = 0',
  ])
  for (const [one, other] of [
    ['日记', '渡船'],
    ['MOSCOW', 'ferry'],
  ]) {
    const search = () => diaryPieceDao.findDiaries({ keyword: `${one} ${other}` })
    console.log(`a search finds ${search().length} entries`)
    await compare(
      `a search for “${one} ${other}”`,
      25,
      search,
      rowsOf(`${live} AND event LIKE '%${one}%' AND event LIKE '%${other}%'`),
    )
  }
  const prepareSearch = () => {
    const opened = AppDb.open(file)
    opened.diaryPieceDao.prepareSearch()
    opened.close()
  }
  await compare('preparing the first search', 9, prepareSearch, [
    'SELECT id, event, location, mood FROM vomo_diary_piece',
  ])
  for (const [what, entries] of [
    ['the first pictures of the album', 60],
    ['the album of all years', count],
  ] as const) {
    const wanted = `${live} AND date <= ${today} ORDER BY date DESC LIMIT ${entries}`
    const columns = 'path, name, media_type, thumbnail_path, duration, extra'
    await compare(what, 9, () => diaryMediaDao.getDiaryMedias(null, entries), [
      `SELECT ${columns} FROM diary_media WHERE deleted = 0 AND diary IN (${wanted})`,
      `SELECT id, date, time, event FROM vomo_diary_piece WHERE id IN (${wanted})`,
    ])
  }
  await compare('the tag counts', 100, () => diaryTagRelDao.countDiariesByTag(), [
    'SELECT tag_id FROM vomo_diary_piece_tag_rel WHERE diary_deleted = 0 AND tag_deleted = 0',
  ])

  db.close()
  bare.close()
  await rm(home, { recursive: true, maxRetries: 5 })
}
