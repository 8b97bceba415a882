import type Database from 'better-sqlite3'
import type { DayMs } from '#common/time/day_ms.ts'
import { isCorruptionError } from '#core/db/connection.ts'
import { replaceLostBytes } from './replace_lost_bytes.ts'

/** Texts of the person, in which a lost sector reads as zeros. */
const texts: Readonly<Record<string, string>> = {
  vomo_diary_piece: 'event',
  vomo_diary_comment: 'comment',
  vomo_diary_template: 'template',
}

/**
 * What stands in the file is to blame: SQLite can't read it, doesn't understand it, or has read of a row that is larger than
 * the memory.
 */
export const isRubbish = (error: unknown) =>
  isCorruptionError(error) || /^SQLITE_(ERROR|NOMEM|TOOBIG)$/.test(String((error as { code?: unknown }).code))

/**
 * Takes over into a sound file whatever SQLite can read of a damaged one, past its bad spots. Of a row that both have the
 * later one stays, and of two that are of one time that of the damaged file, unless it `isOther`: not everything that
 * changes a row moves its time on. Answers the days of the entries that are in neither.
 */
export function salvageRows(sound: Database.Database, damaged: string, isOther: boolean): DayMs[] {
  sound.prepare('ATTACH ? AS damaged').run(damaged)
  try {
    // A new file is of the version that has written the damaged one.
    const version = sound.pragma('damaged.user_version', { simple: true })
    if (sound.pragma('user_version', { simple: true }) === 0) sound.pragma(`user_version = ${version}`)
    const unread = new Map(tablesIn(sound).map((table) => [table, take(sound, table, isOther ? '>' : '>=')]))
    for (const table of unread.keys()) if (texts[table]) mendTexts(sound, table)
    forgetWhatIsOlder(sound)
    return daysOf(sound, unread.get('vomo_diary_piece') ?? new Set())
  } finally {
    sound.exec('DETACH damaged')
  }
}

/**
 * The tables of the damaged file, if it is a diary. Those that only it has are made: another version of the diary may need
 * them.
 */
function tablesIn(file: Database.Database): string[] {
  const described = "FROM damaged.sqlite_schema WHERE type = 'table' AND name NOT LIKE 'sqlite_%'"
  const tables = file.prepare(`SELECT name, sql ${described}`).all() as { name: string; sql: string }[]
  if (!tables.some(({ name }) => name === 'vomo_diary_piece')) return []
  const known = file.prepare("SELECT 1 FROM main.sqlite_schema WHERE type = 'table' AND name = ?")
  const isThere = ({ name, sql }: { readonly name: string; readonly sql: string }): boolean => {
    if (known.get(name)) return true
    try {
      file.exec(sql)
      return true
    } catch (error) {
      // One wrong letter in what the file says of a table costs that one alone.
      if (isRubbish(error)) return false
      throw error
    }
  }
  // The new file has a number of its own.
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

/** Answers the numbers of the rows that can't be read. */
function take(file: Database.Database, table: string, compares: '>' | '>='): ReadonlySet<number> {
  const columnsOf = (schema: string) =>
    file.prepare('SELECT name, type, pk FROM pragma_table_info(?, ?)').all(table, schema) as Column[]
  const there = new Set(columnsOf('damaged').map(({ name }) => name))
  const columns = columnsOf('main').filter(({ name }) => there.has(name))
  const key = columns.find(({ pk }) => pk === 1)?.name
  const names = columns.map(({ name }) => `"${name}"`)
  // One wrong bit makes bytes of a text, and no page can show an entry whose name is no text.
  const values = columns.map(({ name, type }) => `CAST("${name}" AS ${type})`)
  const text = texts[table]
  const isWhole = text ? `NOT instr("${text}", char(0))` : 'true'
  const isLater =
    key && there.has('update_time')
      ? `update_time ${compares} ifnull((SELECT update_time FROM main."${table}" AS known WHERE known."${key}" = theirs."${key}"), -1)`
      : 'true'
  const insert = (verb: string, condition: string) =>
    file.prepare(
      `INSERT OR ${verb} INTO main."${table}" (${names}) SELECT ${values} FROM damaged."${table}" AS theirs
       WHERE rowid BETWEEN ? AND ? AND ${condition} ORDER BY rowid`,
    )
  const last = lastRow(file, table, key)
  const isReadToEnd = readingOf(file, table)
  const unread = new Set<number>()
  const takePast = (insert: Database.Statement, first: number, last: number): void => {
    if (first > last) return
    try {
      insert.run(first, last)
      if (isReadToEnd(first, last)) return
    } catch (error) {
      const isRow = String((error as { code?: unknown }).code).startsWith('SQLITE_CONSTRAINT')
      if (!isRow && !isRubbish(error)) throw error
    }
    if (first === last) {
      unread.add(first)
      return
    }
    // Where a bad spot is among the rows, each half is tried by itself.
    const middle = Math.floor((first + last) / 2)
    takePast(insert, first, middle)
    takePast(insert, middle + 1, last)
  }
  takePast(insert('REPLACE', `${isWhole} AND ${isLater}`), 1, last)
  // A text with a hole is better than none.
  if (text) takePast(insert('IGNORE', `NOT (${isWhole})`), 1, last)
  return unread
}

/**
 * Rubbish on a page can pass for the number of a much later row. There SQLite takes all rows before that one for read, and
 * says nothing: from the other end it finds others.
 */
function readingOf(file: Database.Database, table: string): (first: number, last: number) => boolean {
  const rows = `SELECT rowid FROM damaged."${table}" WHERE rowid BETWEEN ? AND ? ORDER BY rowid`
  const [forth, back] = [rows, `${rows} DESC LIMIT 1`].map((sql) => file.prepare(sql).pluck())
  return (first, last) => {
    const end = forth?.all(first, last).at(-1)
    return end !== undefined && end === back?.get(first, last)
  }
}

/** More than are written between two copies of the diary. */
const manyRows = 10_000

/** A bad spot at the end of the table can say anything, and so can one in its index. */
function lastRow(file: Database.Database, table: string, key = 'rowid'): number {
  const ask = (sql: string): number[] => {
    try {
      return [Number(file.prepare(sql).pluck().get() ?? 0)]
    } catch (error) {
      if (isRubbish(error)) return []
      throw error
    }
  }
  const last = [
    ...ask(`SELECT max(rowid) FROM damaged."${table}"`),
    // SQLite finds it in the index alone.
    ...ask(
      `SELECT max(place) FROM (SELECT rowid AS place, "${key}" FROM damaged."${table}" ORDER BY "${key}")`,
    ),
  ]
  const [count = 0] = [
    ...ask(`SELECT count(*) FROM damaged."${table}"`),
    ...ask(`SELECT max(rowid) FROM main."${table}"`),
  ]
  return Math.min(last.length > 0 ? Math.max(...last) : Number.POSITIVE_INFINITY, count + manyRows)
}

/** The next sync must not take a hole for a deletion: any other device that has the entry or the comment knows better. */
function mendTexts(file: Database.Database, table: string): void {
  const column = texts[table]
  const damaged = file.prepare(
    `SELECT id, ${column} AS text FROM main.${table} WHERE instr(${column}, char(0))`,
  )
  const change = file.prepare(`UPDATE ${table} SET ${column} = ?, update_time = 1 WHERE id = ?`)
  for (const { id, text } of damaged.all() as { id: string; text: string }[])
    change.run(replaceLostBytes(text), id)
}

/** What merges remember has to fit to the rows, some of which come from an earlier copy now. */
function forgetWhatIsOlder(file: Database.Database): void {
  const isSent = 'id NOT IN (SELECT id FROM damaged.diary_known_text)'
  const isEarlier = (table: string) =>
    `update_time > ifnull((SELECT max(update_time) FROM (
       SELECT update_time FROM main.vomo_diary_piece AS entry WHERE entry.id = ${table}.id
       UNION ALL SELECT update_time FROM main.vomo_diary_comment AS remark WHERE remark.id = ${table}.id)), 0)`
  for (const forget of [
    `DELETE FROM main.diary_known_text WHERE ${isSent}`,
    `DELETE FROM main.diary_known_text WHERE ${isEarlier('diary_known_text')}`,
    `DELETE FROM main.diary_entry_history WHERE ${isEarlier('diary_entry_history')} OR instr(history, zeroblob(64))`,
    // Any snapshot may have what is lost, also one of this device.
    'DELETE FROM main.diary_known_snapshot',
  ]) {
    try {
      file.exec(forget)
    } catch (error) {
      if (!isRubbish(error)) throw error
    }
  }
}

/** The indexes know the entries whose rows can't be read, and their days. */
function daysOf(file: Database.Database, unread: ReadonlySet<number>): DayMs[] {
  if (unread.size === 0) return []
  try {
    const listed = (column: string) =>
      file
        .prepare(`SELECT rowid, ${column} FROM damaged.vomo_diary_piece ORDER BY ${column}`)
        .raw()
        .all() as [number, string & DayMs][]
    const isHere = file.prepare('SELECT 1 FROM main.vomo_diary_piece WHERE id = ?')
    const missing = listed('id').filter(([row, id]) => unread.has(row) && !isHere.get(id))
    const dayOf = new Map(listed('date'))
    const days = new Set(missing.flatMap(([row]) => dayOf.get(row) ?? []))
    return [...days].sort((one, other) => one - other)
  } catch (error) {
    if (isRubbish(error)) return []
    throw error
  }
}
