import { isWebLink } from '#common/files/is_web_link.ts'
import { allSchemaEntities } from '#common/tables/all_schema_entities.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import type { NamedColumn, Table } from '#common/tables/table.ts'
import type { SqlValue } from '#core/db/connection.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'

/** Every calendar knows the years 1 to 9998, and a later change can still be told from one at their end. */
const [firstTime, lastTime] = [-62135596800000, Date.UTC(9999, 0)]
const isTime = ({ field }: NamedColumn) => /(date|time)$/i.test(field)

/** More than anybody writes into one entry. */
const mostBytes = 16 << 20
const longestKey = 4096
const rowsAtOnce = 2000

/** Fails for a file with programs in it: a view or a trigger would run here, for as long as it likes. */
export function rejectViewsAndTriggers(copy: TableStore): void {
  const other = copy.get<{ name: string }>(
    // SQLite itself begins that of every plain table so.
    `SELECT name FROM sqlite_schema
     WHERE type NOT IN ('table', 'index') OR type = 'table' AND sql NOT GLOB 'CREATE TABLE *' LIMIT 1`,
  )
  if (other) throw new Error(`${other.name} is no table`)
}

/**
 * Makes whole what another device says, before the diary sees any of it: every value has the type of its column, texts are
 * texts without a NUL, times stand in a calendar, and paths lead to files of the diary or to the web. What can't be made
 * whole costs its own row. Columns that no table of ours has are never asked for.
 *
 * It works on the copy that `AppDb.openCopy` opens, so that whatever is merged has come by here.
 */
export async function sanitizeSnapshot(copy: TableStore): Promise<void> {
  copy.run(`DELETE FROM diary_entry_history WHERE typeof(id) <> 'text' OR typeof(history) <> 'blob'
    OR octet_length(history) > ${mostBytes} OR ${isOddNumber('update_time', firstTime, lastTime)}`)
  copy.run(`DELETE FROM diary_known_text WHERE typeof(id) <> 'text' OR typeof(event) <> 'text'
    OR ${isOddNumber('update_time', firstTime, lastTime)} OR NOT json_valid(facts)`)
  for (const table of allSchemaEntities) await forEachYielding(pieces(copy, table), () => {})
}

function* pieces(copy: TableStore, table: Table): Generator<void> {
  const { sqlName: name, columns } = table
  const [isTooLong, isOdd] = [
    columns
      .filter(({ column }) => column.type === 'text')
      .map(({ sqlName }) => `octet_length("${sqlName}") > ${mostBytes}`),
    columns.map(isOddColumn),
  ].map((conditions) => conditions.join(' OR '))
  const lastOf = `SELECT max(place) AS last FROM (SELECT rowid AS place FROM "${name}" WHERE rowid > ? ORDER BY rowid LIMIT ${rowsAtOnce})`
  for (let from = Number.MIN_SAFE_INTEGER; ; ) {
    const to = copy.get<{ last: number | null }>(lastOf, from)?.last ?? null
    if (to === null) return
    if (to <= from || !Number.isSafeInteger(to)) throw new Error(`${name} has rows that can't be counted`)
    const these = 'rowid > ? AND rowid <= ?'
    copy.run(`DELETE FROM "${name}" WHERE ${these} AND (${isTooLong})`, from, to)
    const odd = copy.all<Stored>(
      `SELECT rowid AS place, * FROM "${name}" WHERE ${these} AND (${isOdd})`,
      from,
      to,
    )
    for (const row of odd) mend(copy, table, row)
    from = to
    yield
  }
}

type Stored = Readonly<Record<string, unknown>> & { readonly place: number }

function mend(copy: TableStore, table: Table, row: Stored): void {
  const values = table.columns.map((column) => sanitizeValue(column, row[column.sqlName]))
  const key = String(values[table.columns.findIndex(({ field }) => field === table.key)])
  const isLost = key === '' || key.length > longestKey || (table === diaryMediaTable && !isOwnPath(key))
  const changes = table.columns.map(({ sqlName }) => `"${sqlName}" = ?`)
  // Another row may have the key that this one comes to.
  if (
    isLost ||
    !copy.run(`UPDATE OR IGNORE "${table.sqlName}" SET ${changes} WHERE rowid = ?`, ...values, row.place)
  ) {
    copy.run(`DELETE FROM "${table.sqlName}" WHERE rowid = ?`, row.place)
  }
}

/** The value as its column can have it: the same one, or what comes closest. */
export function sanitizeValue(named: NamedColumn, value: unknown): SqlValue {
  const { field, column } = named
  if (value === null && column.isNullable) return null
  if (column.type === 'text') {
    const text = value instanceof Uint8Array ? Buffer.from(value).toString() : String(value ?? '')
    return field === 'thumbnailPath' && !isOwnPath(text) ? null : text.replaceAll('\0', '')
  }
  const number = Number(value) || 0
  if (column.type === 'boolean') return number === 0 ? 0 : 1
  const [first, last] = boundsOf(named)
  if (number < first || number > last) return 0
  return column.type === 'real' ? number : Math.trunc(number)
}

const boundsOf = (column: NamedColumn): readonly [number, number] =>
  isTime(column) ? [firstTime, lastTime] : [Number.MIN_SAFE_INTEGER, Number.MAX_SAFE_INTEGER]

/** Whether SQLite finds something at which `sanitizeValue` has to look. */
function isOddColumn(named: NamedColumn): string {
  const { sqlName, column } = named
  const name = `"${sqlName}"`
  const isOdd = {
    text: () =>
      `typeof(${name}) <> 'text' OR instr(${name}, char(0))${/path$/i.test(sqlName) ? ` OR ${isOddPath(name)}` : ''}`,
    boolean: () => `${name} IS NOT 0 AND ${name} IS NOT 1`,
    integer: () => isOddNumber(name, ...boundsOf(named)),
    real: () => `typeof(${name}) <> 'real' OR ${name} NOT BETWEEN ${boundsOf(named).join(' AND ')}`,
  }[column.type]()
  return column.isNullable ? `${name} IS NOT NULL AND (${isOdd})` : `(${isOdd})`
}

const isOddNumber = (name: string, first: number, last: number) =>
  `typeof(${name}) <> 'integer' OR ${name} NOT BETWEEN ${first} AND ${last}`

const isOddPath = (name: string) =>
  `${name} GLOB '*[/\\]*' OR ${name} GLOB '.*' OR octet_length(${name}) > 200`

/** A file below the diary's folder that every disk can have, or a picture of the web. */
function isOwnPath(path: string): boolean {
  if (isWebLink(path)) return true
  const names = path.replace(/^\/(?=(image|homeBackground)\/)/, '').split(/[/\\]/)
  return names.every((name) => /^(?!\.{1,2}$)[^\0]+$/.test(name) && Buffer.byteLength(name) <= 255)
}
