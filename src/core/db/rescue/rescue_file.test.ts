/*
 * Writes diaries into temporary folders, damages bytes directly in their SQLite files, and checks
 * what the diary still has after its next start. The usual path is to fill a database, read the
 * expected rows, close it, spoil chosen pages or words, and then call `opened`, which runs
 * `checkFile` and returns the database in use afterwards. A database that came from the locator
 * has to be closed and forgotten before that, or a new locator set up, so that the next `get`
 * opens the file as it is on disk. `toldIn` reads from the settings what was reported about the
 * damage.
 */
import { open, readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { setImmediate as nextTurn } from 'node:timers/promises'
import Database from 'better-sqlite3'
import { expect, onTestFinished, test } from 'vitest'
import { EntryBody } from '#common/body/entry_body.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { damagedFile } from '#common/settings/damaged_file.ts'
import { allSchemaEntities } from '#common/tables/all_schema_entities.ts'
import { type DiaryPieceData, diaryPiece } from '#common/tables/diary_piece.ts'
import { AppDb } from '#core/db/app_db.ts'
import { bodyOf, hearOfEachOther, rowOf, testDiary } from '#core/db/test_diary.ts'
import { writeOlderFile } from '#core/db/test_older_file.ts'
import { testFolder } from '#core/files/test_folder.ts'
import type { Locator } from '#core/locator.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { checkFile } from './check_file.ts'

/**
 * Sorting by rowid makes the result comparable with `toEqual`, so a rescue that restores all rows
 * in another order fails as well.
 */
const rowsOf = (db: AppDb) =>
  Object.fromEntries(allSchemaEntities.map((table) => [table.sqlName, db.rows(table, 'ORDER BY rowid')]))

/** A diary in which every tenth entry was long for a while, so that old copies stand all over its closed file. */
async function livedDiary() {
  const home = await testFolder()
  const locator = await setupLocator({ home, album: join(home, 'album') })
  const db = locator.get(AppDb)
  const ids = Array.from({ length: 3000 }, (_, index) => `${index}`)
  db.add({
    diaries: ids.map((id) => rowOf.diary(id, { event: bodyOf(`Day ${id}. `.repeat(30)) })),
    medias: ids.map((diary) => rowOf.media(`${diary}.jpg`, { diary })),
  })
  // The ids ending in 7 are 300 of the 3000. Their words grow to 20,000 characters, which needs
  // overflow pages, shrink to one word, which frees these pages, and grow again to 11,000. SQLite
  // leaves old content in freed space, so a rescue that takes rows from there would bring back
  // outdated words.
  for (const words of ['long '.repeat(4000), 'short', 'long again '.repeat(1000)]) {
    const changes = { event: bodyOf(words), updateTime: db.row(diaryPiece, '')?.updateTime }
    db.update(diaryPiece, changes, "id LIKE '%7'")
  }
  const rows = rowsOf(db)
  // Others hear of it first.
  await nextTurn()
  db.close()
  locator.forget(AppDb)
  return { locator, path: db.path, rows }
}

/** The leaves of a table or an index, or the pages that lead to others. */
function pagesOf(path: string, name: string, kind = 'leaf', place = '*'): number[] {
  // `dbstat` gives each page its place in the tree as a path, so sorting by path returns the
  // leaves in the order of their keys, not of their page numbers. The caller can thus pick the
  // first, middle and last part of a table.
  const db = new Database(path)
  const pages = db.prepare(
    'SELECT pageno FROM dbstat WHERE name GLOB ? AND pagetype = ? AND path GLOB ? ORDER BY path',
  )
  const found = pages.pluck().all(name, kind, place) as number[]
  db.close()
  return found
}

/** Where the damaged file is, and the days of which entries are lost. */
const toldIn = (locator: Locator) => [locator.get(KeyValueStore).get(damagedFile) ?? []].flat().map(String)

/** Writes rubbish over the pages, or over their beginnings. */
async function damage(path: string, pages: readonly number[], length = 4096): Promise<void> {
  const file = await open(path, 'r+')
  // Page numbers start at 1, so page 3 begins at byte 8192. This relies on a page size of 4096.
  // With a smaller `length`, the rest of the page stays readable.
  for (const page of pages) await file.write(Buffer.alloc(length, 7), 0, length, (page - 1) * 4096)
  await file.close()
}

/** The diary has started again, and has looked at its file. */
async function opened(locator: Locator): Promise<AppDb> {
  // The database is looked up when the test ends, not now, because `checkFile` may put another one
  // in its place.
  onTestFinished(() => locator.get(AppDb).close())
  await checkFile(locator)
  await nextTurn()
  expect(locator.get(AppDb).get('PRAGMA integrity_check')).toEqual({ integrity_check: 'ok' })
  return locator.get(AppDb)
}

test.each([
  ['the first page of the file', () => [1]],
  ['every page that leads to rows', (path: string) => pagesOf(path, '*', 'internal')],
  ['all indexes', (path: string) => pagesOf(path, '*_of_*')],
  ['the index of the entries’ keys', (path: string) => pagesOf(path, 'sqlite_autoindex_vomo_diary_piece_1')],
])('a diary without %s has lost nothing, and nothing old comes back', async (_, spots) => {
  // The spots are functions because page numbers are known only after the diary is written.
  const { locator, path, rows } = await livedDiary()
  await damage(path, spots(path))
  const damaged = await readFile(path)
  expect(rowsOf(await opened(locator))).toEqual(rows)
  // The kept file must equal the damaged one byte for byte, so the rescue may not repair or
  // otherwise write to the original.
  const kept = await readFile(toldIn(locator)[0] ?? '')
  expect(kept.equals(damaged)).toBe(true)
})

test.each([
  ['leaves', 4096, 50],
  ['beginnings of leaves', 512, 10],
])('bad %s cost the entries that stood there', async (_, length, most) => {
  const { locator, path, rows } = await livedDiary()
  const leaves = pagesOf(path, 'vomo_diary_piece')
  // With 101 leaves, these are the ones at index 0, 50 and 100. The first 512 bytes of a leaf
  // contain its header and the start of its list of cells, while SQLite fills in the rows from the
  // end of the page.
  await damage(
    path,
    [0, leaves.length >> 1, leaves.length - 1].map((index) => leaves[index] ?? 0),
    length,
  )
  const db = await opened(locator)
  const left = new Set(db.rows(diaryPiece).map(({ id }) => id))
  const entries = rows.vomo_diary_piece as DiaryPieceData[]
  // Which entries are lost isn't fixed, only how many at most. Those left must be unchanged and in
  // order, and the other tables complete, including the photos of lost entries.
  expect(rowsOf(db)).toEqual({ ...rows, vomo_diary_piece: entries.filter(({ id }) => left.has(id)) })
  expect(left.size).toBeGreaterThanOrEqual(entries.length - most)
})

test.each([
  ['in its middle', '+000000', /^long again .*\ufffd.* long again \n$/],
  ['at its end', '+000001', /^long again .*\ufffd\n$/],
])('a long entry with a bad spot %s keeps its day and all its other words', async (_, place, words) => {
  const { locator, path, rows } = await livedDiary()
  // A path ending in `+000000` is the first overflow page of a row, `+000001` the second. An
  // overflow page starts with the number of the next one, so damage to the first also cuts the
  // link to the words after it, which are expected nonetheless.
  const [page = 0] = pagesOf(path, 'vomo_diary_piece', 'overflow', `*${place}`)
  await damage(path, [1, page])
  const before = new Map((rows.vomo_diary_piece as DiaryPieceData[]).map((entry) => [entry.id, entry]))
  const entries = (await opened(locator)).rows(diaryPiece)
  expect(entries).toHaveLength(before.size)
  const changed = entries.filter(({ id, event }) => event !== before.get(id)?.event)
  expect(changed).toHaveLength(1)
  expect(EntryBody.writtenText(changed[0]?.event ?? '')).toMatch(words)
  expect(changed[0]?.date).toBe(before.get(changed[0]?.id ?? '')?.date)
  // Another device that has all of it has the later word.
  expect(changed[0]?.updateTime).toBeLessThan(before.get(changed[0]?.id ?? '')?.updateTime ?? 0)
})

test('what was saved last is there too, while somebody else still reads the damaged file', async () => {
  const { locator, path, rows } = await livedDiary()
  // SQLite moves the WAL into the database file when the last connection closes. This reader
  // prevents that, so the entry `late` is still in the WAL when the rescue starts. The query is
  // needed because a connection takes part in the WAL only once it reads.
  const reader = new Database(path, { readonly: true })
  onTestFinished(() => void reader.close())
  reader.prepare('SELECT id FROM vomo_diary_piece').get()
  const db = locator.get(AppDb)
  db.add({ diaries: [rowOf.diary('late')] })
  await nextTurn()
  await damage(path, pagesOf(path, '*_of_*'))
  db.close()
  locator.forget(AppDb)
  expect((await opened(locator)).rows(diaryPiece)).toHaveLength((rows.vomo_diary_piece?.length ?? 0) + 1)
})

test('a lost sector in the middle of an entry’s words costs only them, and is told once', async () => {
  const { locator, path } = await livedDiary()
  const file = await readFile(path)
  const words = file.indexOf('Day 1500. Day 1500. ')
  // Each `Day 1500. ` has 10 characters, so bytes 20 to 60 are four of the 30 repetitions: two
  // remain before the gap and 24 after it. The structure of the page stays intact, so SQLite's own
  // check has nothing to report.
  file.fill(0, words + 20, words + 60)
  await writeFile(path, file)
  const entry = (await opened(locator)).row(diaryPiece, "WHERE id = '1500'")
  expect(EntryBody.writtenText(entry?.event ?? '')).toMatch(/^Day 1500. Day 1500. \ufffd(Day 1500. ){24}\n$/)
  expect(toldIn(locator)).toHaveLength(1)

  locator.get(KeyValueStore).remove(damagedFile)
  await locator.get(KeyValueStore).flushed()
  locator.get(AppDb).close()
  // A second start on the same folder must not take the replacement character left by the rescue
  // for new damage.
  const next = await setupLocator({ home: join(path, '../..'), album: '' })
  await opened(next)
  expect(toldIn(next)).toHaveLength(0)
})

test('a lost sector in a long comment is noticed, too', async () => {
  const home = await testFolder()
  const locator = await setupLocator({ home, album: join(home, 'album') })
  const db = locator.get(AppDb)
  db.add({
    diaries: [rowOf.diary('a')],
    comments: [rowOf.comment('b', 'a', { comment: 'So cold. '.repeat(900) })],
  })
  await nextTurn()
  db.close()
  locator.forget(AppDb)
  const file = await readFile(db.path)
  const words = file.indexOf('So cold. '.repeat(300))
  // 900 bytes are 100 repetitions of nine characters, which is the number expected before the gap.
  // 512 isn't a multiple of nine, so the text goes on in the middle of a repetition.
  file.fill(0, words + 900, words + 1412)
  await writeFile(db.path, file)
  const comment = (await opened(locator)).diaryPieceDao.queryDiaryById('a')?.comments[0]?.comment
  expect(comment).toMatch(/^(So cold. ){100}\ufffd.* So cold. $/)
  expect(toldIn(locator)).toHaveLength(1)
})

const herons = Array.from({ length: 3000 }, (_, at) => `heron${at}`).join(' ')

test.each([
  ['the middle of a long entry', herons, herons.replace('heron1500', 'late $&'), /late heron1500[ \w]{200}/],
  ['a whole short entry', 'Rain at the pier', 'Late rain at the pier', /.{12}Late rain at the pier.{5}/],
])('words from %s, lost after it was written on, are lost on no device', async (_, words, later, lost) => {
  const diaries = [rowOf.diary('a', { event: bodyOf(words) })]
  const home = await testFolder()
  const locator = await setupLocator({ home, album: join(home, 'album') })
  const phone = locator.get(AppDb)
  phone.add({ diaries })
  const entry = phone.diaryPieceDao.queryDiaryById('a') as Diary
  phone.diaryPieceDao.saveDiary({ ...entry, event: bodyOf(later) }, entry)
  await nextTurn()
  phone.close()
  locator.forget(AppDb)
  const file = await readFile(phone.path, 'latin1')
  // Read as `latin1`, each byte is one character, so the zeros take up exactly the space of the
  // match and nothing after it moves.
  const damaged = file.replace(lost, ({ length }) => '\0'.repeat(length))
  await writeFile(phone.path, damaged, 'latin1')

  const devices = [await opened(locator), await testDiary({ diaries })]
  await hearOfEachOther(devices)
  for (const db of devices) {
    const text = EntryBody.writtenText(db.diaryPieceDao.queryDiaryById('a')?.event ?? '')
    // Either version may win, but both devices need all the words. `Late rain at the pier` and
    // `Rain at the pier` both become `rain at the pier` here.
    expect(text.toLowerCase().replace('late ', '')).toBe(`${words.toLowerCase()}\n`)
  }
})

test('an old diary, whose columns stand in an order of their own, is read without its first pages', async () => {
  const home = await testFolder()
  const locator = await setupLocator({ home, album: join(home, 'album') })
  const path = join(home, 'documents/db.sqlite')
  writeOlderFile(path, 17)
  const db = AppDb.open(path)
  const rows = rowsOf(db)
  db.close()
  // Page 1 and the leaves of `sqlite_schema` hold the table definitions, so the order of the
  // columns can't be read from them any more.
  await damage(path, [1, ...pagesOf(path, 'sqlite_schema')])
  expect(rowsOf(await opened(locator))).toEqual(rows)
})

test('a file that was never a diary stays as it is', async () => {
  const home = await testFolder()
  const locator = await setupLocator({ home, album: join(home, 'album') })
  const path = join(home, 'documents/db.sqlite')
  const words = 'Dear diary, '.repeat(5000)
  await writeFile(path, words)
  // SQLite recognizes its files by their first bytes. The error has to reach the caller, without a
  // new database taking the place of the file.
  expect(() => locator.get(AppDb)).toThrow('file is not a database')
  expect(await readFile(path, 'utf8')).toBe(words)
})
