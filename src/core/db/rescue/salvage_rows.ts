import Database from 'better-sqlite3'
import { allSchemaEntities } from '#common/tables/all_schema_entities.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { isCorruptionError } from '#core/db/connection.ts'
import { defineIsDamagedFunction } from './define_is_damaged_function.js'
import { forEachLeafPage } from './for_each_leaf_page.ts'
import { lostBytes, markLostText } from './mark_lost_text.ts'
import { repairCreateTableSql } from './repair_create_table_sql.ts'
import { restoreLostText } from './restore_lost_text.ts'

/** The column of each table that contains text written by the user. Damage in this text doesn't make SQLite fail. */
const textColumns: Readonly<Record<string, string>> = {
  vomo_diary_piece: 'event',
  vomo_diary_comment: 'comment',
  vomo_diary_template: 'template',
}

/**
 * Whether damage in the database is the cause of the error: SQLite can't read the content, can't parse it, or finds a row size
 * that exceeds the memory.
 */
export const isCausedByDamage = (error: unknown) =>
  isCorruptionError(error) || /^SQLITE_(ERROR|NOMEM|TOOBIG)$/.test(String((error as { code?: unknown }).code))

/** Calls `read`, which reads rows of the database. Returns an empty list if damage makes the reading fail. */
function tryRead<Value>(read: () => readonly Value[]): readonly Value[] {
  try {
    return read()
  } catch (error) {
    if (isCausedByDamage(error)) return []
    throw error
  }
}

export interface SalvageOptions {
  /** Whether the new file already has the data of a copy. */
  readonly hasCopy: boolean
  /** Whether the old file is undamaged, but belongs to another diary than the copy. */
  readonly isOther: boolean
}

/**
 * Copies all rows that SQLite can still read from a damaged database into an undamaged one. If both have a row, the one with
 * the later update time wins. At equal times the damaged database wins, because some changes don't update the time; with
 * `isOther` it loses. Returns the days of entries that are in neither database.
 */
export function salvageRows(
  sound: Database.Database,
  damaged: string,
  { hasCopy, isOther }: SalvageOptions,
): CalendarDay[] {
  sound.prepare('ATTACH ? AS damaged').run(damaged)
  defineIsDamagedFunction(sound)
  sound.function('restore_lost_text', (text, earlier) => restoreLostText(String(text), String(earlier ?? '')))
  const { stackTraceLimit } = Error
  try {
    // Reading fails once for each lost row. Creating all the stack traces would take most of the time.
    Error.stackTraceLimit = 0
    // A new database gets the schema version of the damaged one.
    const version = sound.pragma('damaged.user_version', { simple: true })
    if (sound.pragma('user_version', { simple: true }) === 0) sound.pragma(`user_version = ${version}`)
    const tables = tablesOfDiary(sound)
    let content: Buffer | undefined
    // Reads the file only once: it can be large, and Node.js can't free the memory before the rescue has ended.
    const readDamaged = () => (content ??= sound.serialize({ attached: 'damaged' }))
    for (const table of tables) copyRows(sound, table, isOther ? '>' : '>=', maxGap(hasCopy), readDamaged)
    for (const table of tables) if (textColumns[table]) repairTexts(sound, table)
    deleteOutdatedMergeData(sound)
    return lostDays(sound)
  } finally {
    Error.stackTraceLimit = stackTraceLimit
    sound.exec('DETACH damaged')
  }
}

/**
 * Returns the names of the tables of the damaged database, or none if it isn't a diary. Tables that are missing in the new
 * database are created, because another app version may need them.
 */
function tablesOfDiary(file: Database.Database): string[] {
  const stored = file
    .prepare(
      `SELECT name, sql FROM damaged.sqlite_schema
       WHERE (type = 'table' OR sql LIKE 'CREATE TABLE %') AND name NOT LIKE 'sqlite_%'`,
    )
    .all() as { name: string; sql: string }[]
  if (stored.some(({ name, sql }) => repairCreateTableSql(name, sql) !== sql))
    throw new Database.SqliteError('A column has a damaged name', 'SQLITE_CORRUPT')
  // SQLite uses the name in the definition. The name that is stored beside it may be damaged.
  const tables = stored.map(({ name, sql }) => ({
    name: sql.includes(name) ? name : (/^CREATE TABLE "?(\w+)/.exec(sql)?.[1] ?? name),
    sql,
  }))
  if (!tables.some(({ name }) => name === 'vomo_diary_piece')) return []
  const known = file.prepare("SELECT 1 FROM main.sqlite_schema WHERE type = 'table' AND name = ?")
  const isThere = ({ name, sql }: { readonly name: string; readonly sql: string }): boolean => {
    if (known.get(name)) return true
    try {
      // `exec` would also run other statements after the definition.
      file.prepare(sql).run()
      return true
    } catch (error) {
      // One damaged table definition must not make the rows of other tables get lost. `prepare` throws a RangeError if there
      // are several statements.
      if (error instanceof RangeError || isCausedByDamage(error)) return false
      throw error
    }
  }
  // `diary_own_file` describes a single database file, so its rows must not be copied to another one.
  return tables
    .filter(isThere)
    .map(({ name }) => name)
    .filter((name) => name !== 'diary_own_file')
}

interface Column {
  readonly name: string
  readonly type: string
  readonly pk: number
}

function copyRows(
  file: Database.Database,
  table: string,
  compares: '>' | '>=',
  maxGap: number,
  readDamaged: () => Buffer,
): void {
  const columnsOf = (schema: string) =>
    file.prepare('SELECT name, type, pk FROM pragma_table_info(?, ?)').all(table, schema) as Column[]
  const there = new Set(columnsOf('damaged').map(({ name }) => name))
  const columns = columnsOf('main').filter(({ name }) => there.has(name))
  const key = columns.find(({ pk }) => pk === 1)?.name
  const names = columns.map(({ name }) => `"${name}"`)
  const text = textColumns[table]
  // A flipped bit can change the key in a row of the damaged table. The index still has the original key, which the daily copy
  // has too.
  if (key) listKeys(file, table, key)
  const isKnown = `IN (SELECT "${key}" FROM main."${table}")`
  const keySql = `CASE WHEN theirs."${key}" ${isKnown} THEN theirs."${key}" ELSE ifnull(
    (SELECT key FROM temp.listed WHERE place = theirs.rowid AND key ${isKnown}), theirs."${key}") END`
  const known = (column: string) =>
    `(SELECT "${column}" FROM main."${table}" AS known WHERE known."${key}" = ${keySql})`
  const isLater = (compares: string) =>
    key && there.has('update_time') ? `update_time ${compares} ifnull(${known('update_time')}, -1)` : 'true'
  // A row whose page has lost its end may consist of zeros only.
  const content = [key, text].flatMap((name) => (name ? `ifnull("${name}", '')` : []))
  const hasContent = key ? `trim(hex(${content.join(' || ')}), '0') <> ''` : 'true'
  const insert = (condition: string, filledText?: string, schema = 'damaged') => {
    // One flipped bit can turn a text into a blob, and the app can't show an entry whose id is a blob.
    const values = columns.map(({ name, type }) =>
      filledText && name === text ? filledText : `CAST(${name === key ? keySql : `"${name}"`} AS ${type})`,
    )
    return file.prepare(
      `INSERT OR REPLACE INTO main."${table}" (${names}) SELECT ${values} FROM ${schema}."${table}" AS theirs
       WHERE rowid BETWEEN ? AND ? AND ${hasContent} AND ${condition} ORDER BY rowid LIMIT ?`,
    )
  }
  const isReadToEnd = createRangeCheck(file, table)
  /** Copies a range of rows from the damaged table. Returns whether any row was read. */
  const copyRange = (insert: Database.Statement, first: number, last: number): boolean => {
    try {
      if (isReadToEnd(first, last)) {
        insert.run(first, last, last - first + 1)
        return true
      }
    } catch (error) {
      const isRow = String((error as { code?: unknown }).code).startsWith('SQLITE_CONSTRAINT')
      if (!isRow && !isCausedByDamage(error)) throw error
    }
    if (first === last) return false
    // If there is damage in this range of rows, try each half of the range separately.
    const middle = Math.floor((first + last) / 2)
    const [hasFirstHalf, hasSecondHalf] = [
      copyRange(insert, first, middle),
      copyRange(insert, middle + 1, last),
    ]
    return hasFirstHalf || hasSecondHalf
  }
  const forEachRange = createRangeWalk(file, table, maxGap, key)
  const copyAll = (insert: Database.Statement) =>
    forEachRange((first, last) => copyRange(insert, first, last))
  const isDamaged = text ? `is_damaged(CAST("${text}" AS BLOB))` : 'false'
  copyAll(insert(`NOT ${isDamaged} AND ${isLater(compares)}`))
  // A damaged text only replaces the text of an earlier version, which lacks what the user has written since.
  if (text)
    copyAll(insert(`${isDamaged} AND ${isLater('>')}`, `restore_lost_text("${text}", ${known(text)})`))
  // Only for tables with data of the user. Those for merges contain the same keys, so their rows could be mistaken for each other.
  const hasUserData = allSchemaEntities.some(({ sqlName }) => sqlName === table)
  if (!key || !hasUserData || !listUnreachableRows(file, table)) return
  const isListed = `theirs."${key}" = (SELECT key FROM temp.listed WHERE place = theirs.rowid)`
  const condition = `${isListed} AND NOT ${isDamaged} AND ${isLater('>')}`
  try {
    forEachLeafPage(file, readDamaged(), table, () => {
      const copyPage = insert(condition, undefined, 'leaf')
      return () => tryRead(() => [copyPage.run(1, Number.MAX_SAFE_INTEGER, -1)])
    })
  } catch {
    // This needs free disk space for a copy of the database. All other rows have been copied already.
  }
}

/**
 * Removes all rows from `temp.listed` that SQLite finds in the damaged table, because these have been copied already. Returns
 * whether any rows are left.
 */
function listUnreachableRows(file: Database.Database, table: string): boolean {
  const find = file.prepare(`SELECT rowid FROM damaged."${table}" WHERE rowid = ?`).pluck()
  const places = file.prepare('SELECT place FROM temp.listed').pluck().all()
  const unreachable = places.filter((place) => tryRead(() => [find.get(place)])[0] === undefined)
  const remove = 'DELETE FROM temp.listed WHERE place NOT IN (SELECT value FROM json_each(?))'
  file.prepare(remove).run(JSON.stringify(unreachable))
  return unreachable.length > 0
}

/**
 * Copies the keys and row ids of a damaged table into `temp.listed`. SQLite reads both from the index alone, not from the
 * damaged table.
 */
function listKeys(file: Database.Database, table: string, key: string): void {
  file.exec(
    'CREATE TEMP TABLE IF NOT EXISTS listed (place INTEGER PRIMARY KEY, key); DELETE FROM temp.listed',
  )
  const list = `INSERT OR IGNORE INTO temp.listed SELECT rowid, "${key}" FROM damaged."${table}" ORDER BY "${key}"`
  tryRead(() => [file.prepare(list).run()])
}

/**
 * Returns a function that checks whether SQLite reads all rows in a range of row ids. Damaged bytes can look like a row with a
 * much higher id. SQLite then skips rows without an error. This shows when the range is read backwards, because that starts at
 * another row than the one at which reading forwards ends.
 */
function createRangeCheck(file: Database.Database, table: string): (first: number, last: number) => boolean {
  const rows = `SELECT rowid FROM damaged."${table}" WHERE rowid BETWEEN ? AND ? ORDER BY rowid`
  const [forwards, backwards] = [rows, `${rows} DESC`].map((sql) => file.prepare(`${sql} LIMIT ?`).pluck())
  return (first, last) => {
    const end = forwards?.all(first, last, last - first + 1).at(-1)
    return end !== undefined && end === backwards?.get(first, last, 1)
  }
}

/** Number of row ids that are copied at once. */
const rangeLength = 1000

/**
 * Number of successive row ids without a readable row after which the following ids may be skipped. It is lower if there is a
 * copy, because that shows how many rows there are at least.
 */
const maxGap = (hasCopy: boolean) => (hasCopy ? rangeLength : 10 * rangeLength)

/**
 * Returns a function that calls `copy` for all ranges of row ids that may contain rows. `copy` returns whether it could read
 * any row. Damage can hide the highest row id or report a far too high one, so counting up to the reported id isn't enough.
 */
function createRangeWalk(file: Database.Database, table: string, maxGap: number, key = 'rowid') {
  const tryNumber = (sql: string) => tryRead(() => [Number(file.prepare(sql).pluck().get() ?? 0)])
  const reported = [
    ...tryNumber(`SELECT max(rowid) FROM damaged."${table}"`),
    // SQLite reads the highest row id from the index alone, so this works although the table is damaged.
    ...tryNumber(
      `SELECT max(place) FROM (SELECT rowid AS place, "${key}" FROM damaged."${table}" ORDER BY "${key}")`,
    ),
  ]
  const end = reported.length > 0 ? Math.max(...reported) : Number.POSITIVE_INFINITY
  const [count = 0] = [
    ...tryNumber(`SELECT count(*) FROM damaged."${table}"`),
    ...tryNumber(`SELECT max(rowid) FROM main."${table}"`),
  ]
  return (copy: (first: number, last: number) => boolean): void => {
    let lastTried = count + maxGap
    for (let first = 1; first <= end; ) {
      const last = Math.min(first + rangeLength - 1, end)
      if (copy(first, last)) lastTried = Math.max(lastTried, last + maxGap)
      first = last + 1
      if (first <= lastTried) continue
      const [next] = tryNumber(`SELECT min(rowid) FROM damaged."${table}" WHERE rowid > ${last}`)
      if (!next) return
      first = next
    }
  }
}

/** Maximum number of characters in a text that a single flipped bit can damage. */
const maxFlippedLength = 4

/**
 * Marks lost parts of texts. A text that lacks more than a character gets a very old update time, so that the complete text of
 * any other device wins. Otherwise the next sync would treat the missing part as deleted by the user. If only a character is
 * lost, the update time is lowered by 1 ms: then the same version from another device wins, but no earlier version, which lacks
 * what the user has written since.
 */
function repairTexts(file: Database.Database, table: string): void {
  const column = textColumns[table]
  const damaged = file.prepare(
    `SELECT id, ${column} AS text FROM main.${table} WHERE is_damaged(CAST(${column} AS BLOB))`,
  )
  const change = file.prepare(
    `UPDATE ${table} SET ${column} = ?, update_time = iif(?, update_time - 1, 1) WHERE id = ?`,
  )
  for (const { id, text } of damaged.all() as { id: string; text: string }[]) {
    const isCharacter = (text.match(lostBytes) ?? []).join('').length <= maxFlippedLength
    change.run(markLostText(text), Number(isCharacter), id)
  }
}

/**
 * Deletes data for merging, such as edit histories, that no longer matches the entries and comments, because some of these now
 * come from an older copy.
 */
function deleteOutdatedMergeData(file: Database.Database): void {
  const isSent = 'id NOT IN (SELECT id FROM damaged.diary_known_text)'
  const isEarlier = (table: string) =>
    `update_time > ifnull((SELECT max(update_time) FROM (
       SELECT update_time FROM main.vomo_diary_piece AS entry WHERE entry.id = ${table}.id
       UNION ALL SELECT update_time FROM main.vomo_diary_comment AS remark WHERE remark.id = ${table}.id)), 0)`
  for (const statement of [
    `DELETE FROM main.diary_known_text WHERE ${isSent}`,
    `DELETE FROM main.diary_known_text WHERE ${isEarlier('diary_known_text')}`,
    `DELETE FROM main.diary_entry_history WHERE ${isEarlier('diary_entry_history')} OR instr(history, zeroblob(64))`,
    // The lost data may be in any sync snapshot, even in one from this device. So all snapshots are merged again.
    'DELETE FROM main.diary_known_snapshot',
  ]) {
    try {
      file.exec(statement)
    } catch (error) {
      if (!isCausedByDamage(error)) throw error
    }
  }
}

/** Returns the days of lost entries. The indexes still contain the ids and days of entries whose rows can't be read. */
function lostDays(file: Database.Database): CalendarDay[] {
  const listed = <Value>(column: string) =>
    tryRead(
      () =>
        file
          .prepare(`SELECT rowid, ${column} FROM damaged.vomo_diary_piece ORDER BY ${column}`)
          .raw()
          .all() as [number, Value][],
    )
  const isHere = file.prepare('SELECT 1 FROM main.vomo_diary_piece WHERE id = ?')
  const idAt = file.prepare('SELECT CAST(id AS TEXT) FROM damaged.vomo_diary_piece WHERE rowid = ?').pluck()
  // An entry with a damaged id isn't lost: it was copied under the damaged id.
  const isHereAsOther = (row: number) => tryRead(() => idAt.all(row)).some((id) => isHere.get(id))
  const missing = listed<string>('id').filter(([row, id]) => !isHere.get(id) && !isHereAsOther(row))
  const dayOf = new Map(listed<CalendarDay>('date'))
  const days = new Set(missing.flatMap(([row]) => dayOf.get(row) ?? []))
  return [...days].sort((one, other) => one - other)
}
