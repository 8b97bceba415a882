/*
 * Damages diary databases on purpose and checks what the rescue brings back. Most tests fill a
 * database in a folder of their own, note its rows with `rowsOf` and close it, then change bytes
 * of the file and open it again through `reopenAndCheck`. `findDifferentRows` then compares the
 * rows from before and after. The order matters: rows are noted while the file is sound, and bytes
 * are changed only while the database is closed. Whether `makeDailyCopy` runs before a change,
 * after it or not at all decides where the rescue can find that change. The content of a large
 * used database is built once and written anew for each test that asks for it.
 */
import fs from 'node:fs'
import { mkdir, open, readdir, readFile, rename, rm, truncate, writeFile } from 'node:fs/promises'
import { syncBuiltinESMExports } from 'node:module'
import { dirname, join } from 'node:path'
import { setImmediate as nextTurn } from 'node:timers/promises'
import Database from 'better-sqlite3'
import { expect, onTestFinished, test } from 'vitest'
import { searchableTextOf } from '#common/body/word_count_and_searchable_text.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { damagedDatabaseKey, startedEmptyMark } from '#common/settings/damaged_database_notice.ts'
import { allSchemaEntities } from '#common/tables/all_schema_entities.ts'
import { type DiaryPieceData, diaryPiece } from '#common/tables/entry_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { now } from '#common/time/clock.ts'
import { AppDb } from '#core/db/app_db.ts'
import { bodyOf, mergeAllDevices, rowOf, testDiary } from '#core/db/test_diary.ts'
import { testFolder } from '#core/files/test_folder.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { DailyCopy } from './daily_copy.ts'
import { isDatabaseIntact } from './is_database_intact.ts'
import { repairDatabaseIfDamaged } from './repair_database_if_damaged.ts'
import { rescueDatabase } from './rescue_database.ts'

const rowsOf = (db: AppDb) =>
  Object.fromEntries(allSchemaEntities.map((table) => [table.sqlName, db.rows(table, 'ORDER BY rowid')]))

type Rows = ReturnType<typeof rowsOf>

/** Returns the rows that only one of the two databases has. A normal diff would print thousands of rows. */
function findDifferentRows(one: Rows, other: Rows): string[] {
  // Each row becomes a string that starts with the name of its table, so equal rows of two tables
  // stay distinct. As sets are compared, the order of the rows has no effect, and identical rows
  // of one table count once.
  const [ones, others] = [one, other].map(
    (all) =>
      new Set(
        Object.entries(all).flatMap(([table, rows]) => rows.map((row) => `${table} ${JSON.stringify(row)}`)),
      ),
  ) as [Set<string>, Set<string>]
  const lost = [...ones].filter((row) => !others.has(row)).map((row) => `- ${row}`)
  // An empty result means that both have the same rows. A row with a changed text appears twice:
  // with "-" as it was in the first database, and with "+" as it is in the second.
  return [...lost, ...[...others].filter((row) => !ones.has(row)).map((row) => `+ ${row}`)]
}

async function openDevice() {
  const home = await testFolder()
  const locator = await setupLocator({ home, album: join(home, 'album') })
  const path = join(home, 'documents/db.sqlite')
  const copy = join(home, 'support/db.copy.sqlite')
  // The database is passed as a function, so the copy asks the locator when it needs one. After
  // `close`, a call therefore works with a newly opened database instead of the closed one.
  const makeDailyCopy = () => new DailyCopy(copy, () => locator.get(AppDb)).make()
  /** Closes the database, as when the app ends. */
  const close = async () => {
    // Wait for pending reports of database changes.
    await nextTurn()
    locator.get(AppDb).close()
    // Without this, the locator would hand out the closed database again, and no test could open
    // its damaged file as after a restart.
    locator.forget(AppDb)
  }
  return { home, locator, path, copy, makeDailyCopy, close }
}

/** The content of a database in which every tenth entry was longer for a while. So its pages contain remains of old text. */
let usedDatabase: Promise<Buffer> | undefined

async function createUsedDatabase(): Promise<Buffer> {
  const { locator, path, close } = await openDevice()
  const db = locator.get(AppDb)
  const ids = Array.from({ length: 3000 }, (_, index) => `${index}`)
  db.add({
    diaries: ids.map((id) => rowOf.diary(id, { event: bodyOf(`Day ${id}. `.repeat(30)) })),
    medias: ids.map((diary) => rowOf.media(`${diary}.jpg`, { diary })),
  })
  // The pattern '%7' matches 300 of the 3000 ids. Their text grows to 5000 characters, more than a
  // page of 4096 bytes holds, shrinks to one word, and grows again to 4400. The pages given up in
  // between keep or lose old text as they are used again.
  for (const words of ['long '.repeat(1000), 'short', 'long again '.repeat(400)]) {
    const changes = { event: bodyOf(words), updateTime: db.row(diaryPiece, '')?.updateTime }
    db.update(diaryPiece, changes, "id LIKE '%7'")
  }
  // Without this deletion, each copy of the database file would be treated as a restored backup.
  db.run('DELETE FROM diary_own_file')
  // Closing the last connection moves the WAL into the database file, so the file read next is
  // complete on its own.
  await close()
  return readFile(path)
}

async function openUsedDiary() {
  // The promise is stored, not its result, so a second call during the build waits for the same
  // database instead of building another.
  usedDatabase ??= createUsedDatabase()
  const phone = await openDevice()
  await mkdir(dirname(phone.path), { recursive: true })
  await writeFile(phone.path, await usedDatabase)
  // The file must be written before this first request for `AppDb`, which opens whatever stands at
  // the path.
  return { ...phone, db: phone.locator.get(AppDb) }
}

/**
 * No word occurs twice, so a piece that is lost, doubled or moved changes the text visibly. With
 * 28,889 characters it fills more than seven pages of 4096 bytes.
 */
const longText = Array.from({ length: 3000 }, (_, at) => `heron${at}`).join(' ')

/** Makes the next attempt fail to move another file to this path. */
function failOnceWhenReplacing(path: string): void {
  const { renameSync } = fs
  const restore = () => {
    fs.renameSync = renameSync
    syncBuiltinESMExports()
  }
  onTestFinished(restore)
  // The function is replaced on the `fs` object, and `syncBuiltinESMExports` carries this over to
  // modules that import `renameSync` by name. It restores itself before it throws, so the next
  // attempt succeeds. `onTestFinished` restores it as well, in case no file was ever moved to the
  // path.
  fs.renameSync = (from, to) => {
    if (to !== path) return renameSync(from, to)
    restore()
    throw new Error('killed')
  }
  syncBuiltinESMExports()
}

/** Returns the page numbers of a table or an index in an SQLite file: either its leaf pages or its internal pages. */
function pagesOf(path: string, name: string, kind = 'leaf'): number[] {
  // SQLite itself lists the pages here, so this has to run before the damage, while the file can
  // still be read. The name is a GLOB pattern: '*_of_*' finds several indexes at once. Sorted by
  // path, the leaves of a table come in the order of their row ids, so the first ones hold the
  // oldest rows.
  const db = new Database(path)
  const pages = db.prepare('SELECT pageno FROM dbstat WHERE name GLOB ? AND pagetype = ? ORDER BY path')
  const found = pages.pluck().all(name, kind) as number[]
  db.close()
  return found
}

/**
 * A page tells its kind by its first byte, and 7 is none of the four kinds that `Pages` knows. So
 * nothing on this page can be taken for a list of rows.
 */
const invalidPage = Buffer.alloc(4096, 7)

/** A leaf page of an SQLite table that has a single row with a far too high row id. */
const leafWithLateRow = Buffer.alloc(4096)
// The bytes follow the layout that `Pages.at` reads: 13 marks a table leaf, the two bytes from 3
// on give one row, and the two from 8 on give its place. 0x0f and 0xa0 make 15 * 256 + 160 = 4000,
// which is where the next line puts the row.
leafWithLateRow.set([13, 0, 0, 0, 1, 0x0f, 0xa0, 0, 0x0f, 0xa0])
leafWithLateRow.set([1, 0xff, 0xff, 0xff, 0x7f, 1], 4000)

/** Makes the first row pointer of an SQLite leaf page point to the last row, which hides all rows between them. */
function hideRows(page: Buffer): Buffer {
  const count = page.readUInt16BE(3)
  // Pointers take two bytes each and start at byte 8. With 20 rows, bytes 46 and 47 are copied
  // over bytes 8 and 9, so the last row is listed twice and the first not at all. The page is
  // changed in place and needs at least one row.
  page.copy(page, 8, 8 + 2 * (count - 1), 8 + 2 * count)
  return page
}

async function damage(
  path: string,
  pages: readonly number[],
  change: (page: Buffer) => Buffer = () => invalidPage,
): Promise<void> {
  // The mode 'r+' keeps the rest of the file and its length. Page numbers begin at 1, so page 3
  // starts at byte 8192. The database must be closed, or SQLite could go on with pages that it has
  // in memory.
  const file = await open(path, 'r+')
  for (const page of pages) {
    const start = (page - 1) * 4096
    const { buffer } = await file.read(Buffer.alloc(4096), 0, 4096, start)
    await file.write(change(buffer), 0, 4096, start)
  }
  await file.close()
}

/**
 * Returns what the user is told about a damaged database: the path of the damaged file, the time of the copy, and the days of
 * lost entries.
 */
const readDamageReport = (locator: ServiceLocator) =>
  [locator.get(KeyValueStore).get(damagedDatabaseKey) ?? []].flat().map(String)

/** Opens the database as after a restart, has damage repaired, and checks that the file is undamaged. */
async function reopenAndCheck(locator: ServiceLocator): Promise<AppDb> {
  onTestFinished(() => locator.get(AppDb).close())
  // The first request opens the file and replaces one that can't be read. Only then does the check
  // look for damage that raises no error, and the turn after it lets a reported repair take place.
  // The database is asked for anew afterwards, because a repair may have put another in its place.
  locator.get(AppDb)
  await repairDatabaseIfDamaged(locator)
  await nextTurn()
  expect(locator.get(AppDb).get('PRAGMA integrity_check')).toEqual({ integrity_check: 'ok' })
  return locator.get(AppDb)
}

async function corruptTableName(path: string): Promise<void> {
  const file = await readFile(path, 'latin1')
  // Latin-1 maps each byte to one character and back, so nothing but the replaced letter changes.
  // SQLite stores the values of a row without separators, so the type "table" is followed directly
  // by the name. Only the first match is replaced, and the length stays the same, so all offsets
  // remain valid.
  await writeFile(path, file.replace('tablevomo_diary_template', 'tablevomo_diary_templatf'), 'latin1')
}

/**
 * Flips a bit in three column names of the database: the one that says to which entry a photo belongs, and two that saving
 * needs.
 */
async function corruptColumnNames(path: string): Promise<void> {
  // Each replacement changes one bit and keeps the length: "r" is 0x72 and becomes 0xf2 or, as
  // "z", 0x7a, and "i" goes from 0x69 to 0xe9. The two bytes above 0x7f are also invalid UTF-8
  // where they stand.
  const file = (await readFile(path, 'latin1'))
    .replace('"diary" TEXT NULL', '"dia\xf2y" TEXT NULL')
    .replace(/("vomo_diary_piece" .*?CHECK \(")blur/, '$1bluz')
  await writeFile(path, file.replace(/(diary_known_text \(\s+)id/, '$1\xe9d'), 'latin1')
}

/** Replaces the database file by a new diary, or by another program's database. */
async function replaceDatabase(path: string, isDiary: boolean): Promise<void> {
  // Either way a sound SQLite file stands here afterwards, so reading it raises no error. That the
  // diary's own entries are gone has to be noticed from its content.
  await rm(path)
  if (isDiary) {
    const db = AppDb.open(path)
    db.add({ diaries: [rowOf.diary('theirs')] })
    db.close()
  } else {
    const other = new Database(path)
    other.exec("CREATE TABLE notes (id); INSERT INTO notes VALUES ('a note')")
    other.close()
  }
}

test.each<[string, (path: string) => Promise<void>]>([
  ['whose first page is lost', (path) => damage(path, [1])],
  ['without the pages that lead to rows', (path) => damage(path, pagesOf(path, '*', 'internal'))],
  ['without any entry that can be read', (path) => damage(path, pagesOf(path, 'vomo_diary_piece'))],
  ['with a damaged table name', corruptTableName],
  ['with damaged column names', corruptColumnNames],
  ['that a power cut has emptied', (path) => truncate(path, 0)],
  ['that is missing except for its WAL', (path) => rename(path, `${path}-wal`)],
  ['that was replaced by a file of another program', (path) => replaceDatabase(path, false)],
  ['that was replaced by a new diary', (path) => replaceDatabase(path, true)],
])('restores all rows from the daily copy, and tells the user: a file %s', async (_, damageFile) => {
  const { db, locator, path, makeDailyCopy, close } = await openUsedDiary()
  // This comes before the copy, so the mark of a deleted entry has to be restored like any other
  // row. Nothing changes after the copy, which therefore holds all that the test expects.
  db.diaryPieceDao.markDiariesDeleted(['1'], true, now())
  const rows = rowsOf(db)
  await makeDailyCopy()
  await close()
  await damageFile(path)
  // In the case where the file was renamed to its WAL, nothing stands at the path. That counts as
  // empty, like a file of length zero.
  const left = await readFile(path).catch(() => Buffer.alloc(0))
  const restoredRows = rowsOf(await reopenAndCheck(locator))
  expect(findDifferentRows(rows, restoredRows).filter((row) => !row.includes('"theirs"'))).toEqual([])
  const [kept = '', copied] = readDamageReport(locator)
  expect(Number(copied)).toBeGreaterThan(0)
  // A damaged file with content must be kept byte for byte at the reported path. The path may be
  // empty only if there was nothing to keep.
  expect(kept ? left.equals(await readFile(kept)) : left.length === 0).toBe(true)
})

test.each<[string, (path: string) => number[]]>([
  // The first leaf pages of the entry table contain the oldest entries, which haven't changed since the daily copy.
  [
    'damaged leaf pages and indexes',
    (path) => [...pagesOf(path, 'vomo_diary_piece').slice(0, 3), ...pagesOf(path, '*_of_*')],
  ],
  ['a damaged first page', () => [1]],
  ['a damaged schema', (path) => pagesOf(path, 'sqlite_schema')],
])('keeps all changes since the daily copy in a file with %s', async (_, findDamagedPages) => {
  const { db, locator, path, makeDailyCopy, close } = await openUsedDiary()
  await makeDailyCopy()
  const opening = db.diaryPieceDao.queryDiaryById('2990') as Diary
  // From here on, the changes exist only in the database file: an edit, two deletions, one of them
  // for good, and a new entry. Restoring the copy alone would undo them all.
  db.diaryPieceDao.saveDiary({ ...opening, event: bodyOf('Changed') }, opening)
  db.diaryPieceDao.markDiariesDeleted(['2991', '2992'], true, now())
  db.diaryPieceDao.deleteDiariesForGood(['2992'], now())
  db.add({ diaries: [rowOf.diary('late')] })
  const rows = rowsOf(db)
  await close()
  await damage(path, findDamagedPages(path))
  expect(findDifferentRows(rows, rowsOf(await reopenAndCheck(locator)))).toEqual([])
})

test.each<[string, string, ((page: Buffer) => Buffer)?]>([
  ['pages', 'vomo_diary_piece'],
  // SQLite reads such a copy without an error, but can't write to it.
  [
    'an index',
    'diary_of_media',
    (page) => Buffer.from(page.toString('latin1').replace('29', '2y'), 'latin1'),
  ],
])('combines a damaged file and a copy with damage to %s', async (_, name, change) => {
  const { db, locator, path, copy, makeDailyCopy, close } = await openUsedDiary()
  const rows = rowsOf(db)
  await makeDailyCopy()
  await close()
  await damage(path, pagesOf(path, 'vomo_diary_piece').slice(0, 3))
  // The file loses its first three leaves and the copy its last three, so what one lacks the other
  // still has. In the index case, one "9" on each page becomes "y", which differs in a single bit:
  // the page stays well formed, but a key no longer matches its row.
  await damage(copy, pagesOf(copy, name).slice(-3), change)
  expect(findDifferentRows(rows, rowsOf(await reopenAndCheck(locator)))).toEqual([])
})

test.each([
  ['page size', 16, 0, false],
  ['version for writing', 18, 3, true],
  ['page count', 30, 0, true],
  ['schema format', 47, 12, true],
])('keeps all rows if the %s in the file header is damaged', async (_, at, value, hasCopy) => {
  const { db, locator, path, makeDailyCopy, close } = await openUsedDiary()
  if (hasCopy) await makeDailyCopy()
  // Added after the copy, this entry has to come from the file with the damaged header. Its 25,000
  // characters spread over several pages, so a wrong page size or page count would cut its text.
  db.add({ diaries: [rowOf.diary('late', { event: bodyOf('late '.repeat(5000)) })] })
  const rows = rowsOf(db)
  await close()
  const file = await readFile(path)
  // The header stores its numbers with the highest byte first. A page size of 4096 is 0x10 0x00 at
  // byte 16, so a zero there makes it 0, for which `Pages` falls back to 4096. The page count
  // starts at byte 28, so a zero at byte 30 removes all multiples of 256 below 65,536.
  file.writeUInt8(value, at)
  await writeFile(path, file)
  expect(findDifferentRows(rows, rowsOf(await reopenAndCheck(locator)))).toEqual([])
})

test.each([
  ['with', true],
  ['without', false],
])('keeps all rows if the name of the table of entries is damaged, %s a copy', async (_, hasCopy) => {
  const { db, locator, path, makeDailyCopy, close } = await openUsedDiary()
  if (hasCopy) await makeDailyCopy()
  db.add({ diaries: [rowOf.diary('late')] })
  const rows = rowsOf(db)
  await close()
  const file = await readFile(path, 'latin1')
  // The type, the name and the start of the next value are matched together. The final "vomo"
  // excludes tables whose longer names only begin like this one. From "i" to ")" is one flipped
  // bit, 0x69 to 0x29.
  await writeFile(path, file.replace('tablevomo_diary_piecevomo', 'tablevomo_d)ary_piecevomo'), 'latin1')
  expect(findDifferentRows(rows, rowsOf(await reopenAndCheck(locator)))).toEqual([])
})

test('the check after the start does not open an emptied file, because its reader would delete the WAL of the restored one', async () => {
  const { locator, path, makeDailyCopy, close } = await openDevice()
  locator.get(AppDb).add({ diaries: [rowOf.diary('heron')] })
  await makeDailyCopy()
  await close()
  await truncate(path)
  // Unlike in `reopenAndCheck`, nothing has asked for the database yet. The check has to return at
  // the empty file, so that the request below is the first to open it and restores the copy.
  await repairDatabaseIfDamaged(locator)
  expect((await reopenAndCheck(locator)).row(diaryPiece, "WHERE id = 'heron'")).toBeDefined()
})

test('keeps the latest changes of a killed app although the file is truncated and the first rescue fails', async () => {
  const { locator, path, makeDailyCopy, close } = await openDevice()
  const db = locator.get(AppDb)
  const entries = (name: string) =>
    Array.from({ length: 50 }, (_, index) => rowOf.diary(`${name} ${index}`, { event: bodyOf(longText) }))
  db.add({ diaries: entries('early') })
  await makeDailyCopy()
  await close()
  locator.get(AppDb).add({ diaries: entries('late') })
  const rows = rowsOf(locator.get(AppDb))
  // The log has to be read before `close`, which moves it into the file and deletes it. Written
  // back beside the shortened file, it looks as if the app had been killed. The 600 bytes that
  // remain hold no entry: the early ones must come from the copy, and the late ones from this log.
  const log = await readFile(`${path}-wal`)
  await close()
  await truncate(path, 600)
  await writeFile(`${path}-wal`, log)
  failOnceWhenReplacing(path)
  // The first rescue stops just before the new file takes its place. Neither the copy nor the log
  // may be used up by then, because the second attempt needs both.
  expect(() => locator.get(AppDb)).toThrow('killed')
  expect(findDifferentRows(rows, rowsOf(await reopenAndCheck(locator)))).toEqual([])
})

test('executes nothing but the table definition from a damaged file', async () => {
  const { home, locator, path, close } = await openUsedDiary()
  await close()
  const target = join(home, 'written')
  const file = new Database(path)
  file.exec('CREATE TABLE other (id)')
  file.unsafeMode()
  file.pragma('writable_schema = ON')
  // Only the first statement belongs to a table definition. If the rest ran too, ATTACH would
  // create a file named "written" in the home folder, which the last line looks for.
  const sql = `CREATE TABLE other (id); ATTACH '${target}' AS target; CREATE TABLE target.other (id)`
  file.prepare("UPDATE sqlite_schema SET sql = ? WHERE name = 'other'").run(sql)
  file.close()
  // The added table alone damages nothing. The lost leaf is what makes the rescue read the
  // definitions of the file, and it costs only the entries on that page.
  await damage(path, pagesOf(path, 'vomo_diary_piece').slice(0, 1))
  expect((await reopenAndCheck(locator)).rows(diaryPiece).length).toBeGreaterThan(2900)
  expect(await readdir(home)).not.toContain('written')
})

test.each([
  ['invalid bytes', () => invalidPage],
  ['bytes that look like a row', () => leafWithLateRow],
  ['a row that leads to another one', hideRows],
])('loses only the entries on damaged pages without a copy, and names their days: %s', async (_, change) => {
  const { db, locator, path, close } = await openUsedDiary()
  const rows = rowsOf(db)
  await close()
  // An index holds nothing that its table lacks, so all rows must survive the loss of this one
  // even without a copy.
  await damage(path, pagesOf(path, 'sqlite_autoindex_vomo_diary_piece_1'))
  expect(findDifferentRows(rows, rowsOf(await reopenAndCheck(locator)))).toEqual([])

  await close()
  const next = await setupLocator({ home: join(path, '../..'), album: '' })
  const leaves = pagesOf(path, 'vomo_diary_piece')
  let rowsOnPages = 0
  await damage(path, [leaves[0] ?? 0, leaves[leaves.length >> 1] ?? 0, leaves.at(-1) ?? 0], (page) => {
    // The number of rows is read before the change, since the new page may state another. The sum
    // is the highest number of entries that may be missing later.
    rowsOnPages += page.readUInt16BE(3)
    return change(page)
  })
  const repaired = await reopenAndCheck(next)
  const left = new Set(repaired.rows(diaryPiece).map(({ id }) => id))
  const entries = rows.vomo_diary_piece as DiaryPieceData[]
  // The entries that are still there must be unchanged, and the other tables complete. The photos
  // of lost entries are expected too, as their own pages are sound.
  const others = { ...rows, vomo_diary_piece: entries.filter(({ id }) => left.has(id)) }
  expect(findDifferentRows(others, rowsOf(repaired))).toEqual([])
  expect(left.size).toBeGreaterThanOrEqual(entries.length - rowsOnPages)
  const lost = entries.filter(({ id }) => !left.has(id)).map(({ date }) => String(date))
  // The first two items of the report are the path and the copy, and the days follow. Several lost
  // entries of one day give that day once, in sorted order.
  expect(readDamageReport(next).slice(2)).toEqual([...new Set(lost)].toSorted())
})

/** Damages the definition of a table, so that SQLite expects more bytes than the definition has. */
async function corruptDefinitionLength(path: string): Promise<void> {
  const file = await readFile(path)
  // SQLite puts the lengths of a row's values before the values, and that of the name stands five
  // bytes before "table". A text of n bytes is stored as 13 + 2n, so the name of 24 bytes has 61.
  // Adding 12 makes it 73, or 30 bytes, and the values after it are read six bytes too late.
  const nameLength = file.indexOf('tablevomo_diary_piece_tag_rel') - 5
  file.writeUInt8(file.readUInt8(nameLength) + 12, nameLength)
  await writeFile(path, file)
}

test.each<[string, (path: string) => Promise<void>]>([
  ['the definition of an empty table', corruptDefinitionLength],
  ['names of columns', corruptColumnNames],
  ['a page that leads to entries', (path) => damage(path, pagesOf(path, 'vomo_diary_piece', 'internal'))],
])('keeps all rows without a copy if this is damaged: %s', async (_, damageFile) => {
  const { db, locator, path, close } = await openUsedDiary()
  const rows = rowsOf(db)
  await close()
  await damageFile(path)
  expect(findDifferentRows(rows, rowsOf(await reopenAndCheck(locator)))).toEqual([])
})

test('does not restore deleted text from free pages, which earlier app versions did not overwrite', async () => {
  const { locator, path, close } = await openUsedDiary()
  await close()
  const file = new Database(path)
  // With this off, SQLite leaves deleted rows readable on the pages it frees. Foreign keys are off
  // so that deleting the entries leaves the photos alone.
  file.pragma('secure_delete = OFF')
  file.pragma('foreign_keys = OFF')
  file.exec(`CREATE TEMP TABLE entry AS SELECT * FROM vomo_diary_piece ORDER BY rowid;
    UPDATE entry SET event = '';
    DELETE FROM vomo_diary_piece;
    INSERT INTO vomo_diary_piece SELECT * FROM entry ORDER BY rowid`)
  file.close()
  const rows = rowsOf(locator.get(AppDb))
  await close()
  // Without the pages that lead to them, the leaves in use have to be told from the freed ones,
  // which still hold the same entries with their old text. An entry taken from a freed page would
  // show up as a difference.
  await damage(path, pagesOf(path, 'vomo_diary_piece', 'internal'))
  expect(findDifferentRows(rows, rowsOf(await reopenAndCheck(locator)))).toEqual([])
})

test('converts an id that has become a BLOB back to text', async () => {
  const { db, locator, path, makeDailyCopy, close } = await openUsedDiary()
  const rows = rowsOf(db)
  await makeDailyCopy()
  await close()
  const file = new Database(path)
  file.pragma('foreign_keys = OFF')
  // The bytes stay the same, but SQLite doesn't treat a BLOB as equal to the text. The damaged
  // index below is what starts the repair.
  file.exec("UPDATE vomo_diary_piece SET id = CAST(id AS BLOB) WHERE id = '1500'")
  file.close()
  await damage(path, pagesOf(path, 'sqlite_autoindex_vomo_diary_piece_1'))
  const repaired = await reopenAndCheck(locator)
  expect(findDifferentRows(rows, rowsOf(repaired))).toEqual([])
  expect(repaired.all("SELECT id FROM vomo_diary_piece WHERE typeof(id) <> 'text'")).toEqual([])
})

test('saves a changed entry under its own id although that is damaged', async () => {
  const { db, locator, path, makeDailyCopy, close } = await openUsedDiary()
  await makeDailyCopy()
  const opened = db.diaryPieceDao.queryDiaryById('1507') as Diary
  db.diaryPieceDao.saveDiary({ ...opened, event: bodyOf('Changed') }, opened)
  const rows = rowsOf(db)
  await close()
  const file = await readFile(path, 'latin1')
  // The id stands directly before the text in the row, so both are matched together to hit the
  // changed entry. From "0" to "p" is one flipped bit. The result must have the new text under
  // 1507, and no second entry 15p7 beside it.
  await writeFile(path, file.replaceAll('1507[{"insert":"Changed', '15p7[{"insert":"Changed'), 'latin1')
  expect(findDifferentRows(rows, rowsOf(await reopenAndCheck(locator)))).toEqual([])
})

test('loses only the text of a damaged sector, and nothing if a copy has it', async () => {
  for (const hasCopy of [false, true]) {
    const { locator, path, makeDailyCopy, close } = await openUsedDiary()
    if (hasCopy) await makeDailyCopy()
    await close()
    const file = await readFile(path)
    const words = file.indexOf('Day 1500. Day 1500. ')
    // "Day 1500. " has 10 characters, so the zeros keep two repetitions and cover the next four.
    // Of 30, 24 remain after the gap, and the gap itself becomes one U+FFFD.
    file.fill(0, words + 20, words + 60)
    await writeFile(path, file)
    const entry = (await reopenAndCheck(locator)).row(diaryPiece, "WHERE id = '1500'")
    const text = hasCopy ? /^(Day 1500. ){30}\n$/ : /^Day 1500. Day 1500. \ufffd(Day 1500. ){24}\n$/
    expect(searchableTextOf(entry?.event ?? '')).toMatch(text)
    expect(readDamageReport(locator)).not.toHaveLength(0)
  }
})

test.each([
  ['a lost sector', 'ferry to', '\0'.repeat(8), 'The ferry to the island. Then it rained'],
  [
    'a flipped bit that makes the JSON invalid',
    'ferry',
    'f\x05rry',
    'The ferry to the island. Then it rained',
  ],
  [
    'a flipped bit that makes UTF-8 invalid',
    'rained',
    'rai\xeeed',
    'The ferry to the island. Then it rai\ufffded',
  ],
])('keeps what was written since the daily copy in a text with %s', async (_, sound, damaged, expected) => {
  const { locator, path, makeDailyCopy, close } = await openDevice()
  const db = locator.get(AppDb)
  const diaries = [rowOf.diary('a', { event: bodyOf('The ferry to the island.') })]
  db.add({ diaries })
  await makeDailyCopy()
  const opened = db.diaryPieceDao.queryDiaryById('a') as Diary
  db.diaryPieceDao.saveDiary({ ...opened, event: bodyOf('The ferry to the island. Then it rained') }, opened)
  await close()
  await writeFile(path, (await readFile(path, 'latin1')).replaceAll(sound, damaged), 'latin1')
  // The second device has the entry as it was at the time of the copy. Merging can give back
  // damaged words of the first sentence, but "Then it rained" was written on this device alone, so
  // a letter lost there stays U+FFFD.
  const devices = [await reopenAndCheck(locator), await testDiary({ diaries })]
  expect(readDamageReport(locator)).not.toHaveLength(0)
  await mergeAllDevices(devices)
  for (const device of devices) {
    const { event = '' } = device.row(diaryPiece, "WHERE id = 'a'") ?? {}
    expect(searchableTextOf(event)).toBe(`${expected}\n`)
  }
  await close()
  expect(await isDatabaseIntact(path)).toBe(true)
})

test.each([
  [
    'the middle of a long entry',
    longText,
    longText.replace('heron1500', 'late $&'),
    /late heron1500[ \w]{200}/,
  ],
  ['a whole short entry', 'Rain at the pier', 'Late rain at the pier', /.{12}Late rain at the pier.{5}/],
])('recovers text from other devices after damage to %s', async (_, words, later, lost) => {
  const diaries = [rowOf.diary('a', { event: bodyOf(words) })]
  const { locator, path, close } = await openDevice()
  const phone = locator.get(AppDb)
  phone.add({ diaries })
  const entry = phone.diaryPieceDao.queryDiaryById('a') as Diary
  phone.diaryPieceDao.saveDiary({ ...entry, event: bodyOf(later) }, entry)
  await close()
  const file = await readFile(path, 'latin1')
  await writeFile(
    path,
    file.replace(lost, ({ length }) => '\0'.repeat(length)),
    'latin1',
  )

  const devices = [await reopenAndCheck(locator), await testDiary({ diaries })]
  await mergeAllDevices(devices)
  for (const db of devices) {
    const text = searchableTextOf(db.diaryPieceDao.queryDiaryById('a')?.event ?? '')
    // The added word "late" stood only in the damaged text, so the test accepts it both kept and
    // lost. Lower case makes "Late rain" and "Rain" comparable.
    expect(text.toLowerCase().replace('late ', '')).toBe(`${words.toLowerCase()}\n`)
  }
})

test('replaces the daily copy only by an undamaged one, and keeps one that has more entries', async () => {
  const { locator, path, copy, makeDailyCopy, close } = await openDevice()
  await makeDailyCopy()
  await expect(readFile(copy), 'nobody has written yet').rejects.toThrow('ENOENT')
  const ids = Array.from({ length: 300 }, (_, index) => `${index}`)
  locator
    .get(AppDb)
    .add({ diaries: ids.map((id) => rowOf.diary(id, { event: bodyOf('long '.repeat(300)) })) })
  await makeDailyCopy()
  const known = await readFile(copy)

  // Simulates that the user has restored an older database file.
  locator.get(AppDb).run("DELETE FROM vomo_diary_piece WHERE id = '7'")
  await makeDailyCopy()
  const copies = (await readdir(dirname(copy))).filter((name) => /^db\.copy\.\d+\.sqlite$/.test(name))
  // The copy that had one entry more must survive unchanged under a name with a number, while the
  // new copy takes the usual path.
  expect(known.equals(await readFile(join(dirname(copy), copies[0] ?? '')))).toBe(true)
  const last = await readFile(copy)

  await close()
  await damage(path, pagesOf(path, 'vomo_diary_piece').slice(3, 6))
  await makeDailyCopy()
  expect(last.equals(await readFile(copy))).toBe(true)
  await nextTurn()
  // `makeDailyCopy` has found the damage, and the database was repaired.
  expect(locator.get(AppDb).rows(diaryPiece)).toHaveLength(302)
  await close()
})

test.each<[string, (copy: string) => Promise<void>]>([
  ['whose first page is lost', (copy) => damage(copy, [1])],
  ['with damaged leaf pages', (copy) => damage(copy, pagesOf(copy, '*vomo_diary_piece*'))],
  ['that a power cut has emptied', (copy) => truncate(copy, 0)],
])('replaces a daily copy %s', async (_, damageFile) => {
  const { copy, makeDailyCopy, close } = await openUsedDiary()
  await makeDailyCopy()
  await damageFile(copy)
  await makeDailyCopy()
  await close()
  const renewed = new Database(copy, { readonly: true })
  expect(renewed.prepare('SELECT count(*) FROM vomo_diary_piece').pluck().get()).toBe(3003)
  renewed.close()
})

test('keeps the entries of a restored file and of a newer WAL beside it', async () => {
  const { locator, path, close } = await openDevice()
  const write = (prefix: string, count: number) =>
    locator.get(AppDb).add({
      diaries: Array.from({ length: count }, (_, index) =>
        rowOf.diary(`${prefix} ${index}`, { event: long }),
      ),
    })
  const long = bodyOf('long '.repeat(120))
  write('old', 200)
  await close()
  const backup = await readFile(path)
  write('since', 300)
  await close()
  write('last', 30)
  // The file now holds "old" and "since", and the log holds "last". The log is read before `close`
  // empties it into the file, and is then put beside the older backup, to which it doesn't belong.
  // The entries "since" are not checked, as the backup lacks them.
  const log = await readFile(`${path}-wal`)
  await close()
  await writeFile(path, backup)
  await writeFile(`${path}-wal`, log)

  const left = (await reopenAndCheck(locator)).rows(diaryPiece).map(({ id }) => id.split(' ')[0])
  expect(left.filter((prefix) => prefix === 'old')).toHaveLength(200)
  expect(left.filter((prefix) => prefix === 'last')).toHaveLength(30)
})

test('keeps the readable entries of a truncated file without a copy', async () => {
  const { path, locator, close } = await openUsedDiary()
  await close()
  const whole = await readFile(path)
  // The cut may fall inside a page; `Pages.at` fills such a page up with zeros.
  await writeFile(path, whole.subarray(0, whole.length * 0.9))
  expect((await reopenAndCheck(locator)).rows(diaryPiece).length).toBeGreaterThan(2500)
})

test('keeps the readable photos of a truncated file without a copy, however many there are', async () => {
  const db = await testDiary()
  const ids = Array.from({ length: 12_000 }, (_, index) => `${index}`)
  db.add({ medias: ids.map((diary) => rowOf.media(`${diary}.jpg`, { diary })) })
  db.close()
  const whole = await readFile(db.path)
  await writeFile(db.path, whole.subarray(0, whole.length - 5 * 4096))
  // The rescue is called directly, with the path of a copy that doesn't exist, so the photos can
  // only come from the shortened file.
  rescueDatabase(db.path, `${db.path}-copy`)
  const rescued = AppDb.open(db.path)
  onTestFinished(() => rescued.close())
  expect(rescued.rows(diaryMediaTable).length).toBeGreaterThan(11_000)
})

test.each(['the page', 'the check after the start'])(
  'keeps an unreadable file and starts a new diary if %s opens it first',
  async (first) => {
    const { locator, path } = await openDevice()
    const words = 'Dear diary, '.repeat(5000)
    await writeFile(path, words)
    // The check asks for the database itself and so becomes the first to open the file. In the
    // other case, the first request in `reopenAndCheck` does.
    if (first !== 'the page') await repairDatabaseIfDamaged(locator)
    await nextTurn()
    expect((await reopenAndCheck(locator)).rows(diaryPiece)).toHaveLength(3)
    const [kept = '', copied] = readDamageReport(locator)
    expect(await readFile(kept, 'utf8')).toBe(words)
    expect(copied).toBe(startedEmptyMark)
  },
)
