import { isWebLink } from '#common/files/is_web_link.ts'
import { allSchemaEntities } from '#common/tables/all_schema_entities.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import type { NamedColumn, Table } from '#common/tables/table.ts'
import type { Connection, SqlValue } from '#core/db/connection.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'

/**
 * Range of valid times in another device's database, in ms: the years 1 to 9998. Every date function supports them, and an
 * update time at the end can still be increased.
 */
const [firstTime, lastTime] = [-62135596800000, Date.UTC(9999, 0)]
const isTime = ({ field }: NamedColumn) => /(date|time)$/i.test(field)

/** Maximum length in bytes of a text in another device's database. No real entry is that long. */
const maxTextBytes = 16 << 20
const maxKeyLength = 4096
const rowsPerBatch = 2000

/**
 * Throws if the schema of another device's database contains code: in a view, a trigger, a virtual table, a generated column, an
 * index or a default value. Must run before anything else reads the database, because the code could run for ever. Turns off
 * CHECK constraints on this connection: they are code too, but every diary has some.
 */
export function rejectCodeInSchema(copy: Connection): void {
  copy.run('PRAGMA ignore_check_constraints = ON')
  const found = copy.get<{ name: string }>(
    // SQLite stores the definition of every ordinary table with the beginning `CREATE TABLE`. That of a virtual table begins
    // differently. The column number -2 stands for an expression in an index.
    `SELECT name FROM sqlite_schema AS item
     WHERE type NOT IN ('table', 'index')
       OR type = 'table' AND (sql NOT GLOB 'CREATE TABLE *' OR EXISTS (
         SELECT 1 FROM pragma_table_xinfo(item.name)
         WHERE hidden OR dflt_value LIKE '%(%' OR dflt_value LIKE '%''%''%''%'))
       OR type = 'index' AND (sql LIKE '%where%' OR EXISTS (
         SELECT 1 FROM pragma_index_xinfo(item.name) WHERE cid = -2))
     LIMIT 1`,
  )
  if (found) throw new Error(`${found.name} contains code`)
}

/**
 * Repairs the data of another device before it is merged. Afterwards each value has the type of its column, texts contain no
 * NUL character, times are valid dates, and paths lead to files of the diary or to the web. Rows that can't be repaired are
 * deleted. Unknown columns are never read.
 *
 * `AppDb.openCopy` calls this for every database that is merged.
 */
export async function sanitizeSnapshot(copy: TableStore): Promise<void> {
  copy.run(`DELETE FROM diary_entry_history WHERE typeof(id) <> 'text' OR typeof(history) <> 'blob'
    OR octet_length(history) > ${maxTextBytes} OR ${isInvalidNumber('update_time', firstTime, lastTime)}`)
  copy.run(`DELETE FROM diary_known_text WHERE typeof(id) <> 'text' OR typeof(event) <> 'text'
    OR ${isInvalidNumber('update_time', firstTime, lastTime)} OR NOT json_valid(facts)`)
  for (const table of allSchemaEntities) await forEachYielding(repairTable(copy, table), () => {})
}

function* repairTable(copy: TableStore, table: Table): Generator<void> {
  const { sqlName: name, columns } = table
  const [isTooLong, isInvalid] = [
    columns
      .filter(({ column }) => column.type === 'text')
      .map(({ sqlName }) => `octet_length("${sqlName}") > ${maxTextBytes}`),
    columns.map(isInvalidColumn),
  ].map((conditions) => conditions.join(' OR '))
  const lastOf = `SELECT max(sqliteRowId) AS last FROM (
    SELECT rowid AS sqliteRowId FROM "${name}" WHERE rowid > ? ORDER BY rowid LIMIT ${rowsPerBatch})`
  for (let from = Number.MIN_SAFE_INTEGER; ; ) {
    const to = copy.get<{ last: number | null }>(lastOf, from)?.last ?? null
    if (to === null) return
    if (to <= from || !Number.isSafeInteger(to)) throw new Error(`${name} has invalid row ids`)
    const isInBatch = 'rowid > ? AND rowid <= ?'
    copy.run(`DELETE FROM "${name}" WHERE ${isInBatch} AND (${isTooLong})`, from, to)
    const invalidRows = copy.all<Stored>(
      `SELECT rowid AS sqliteRowId, * FROM "${name}" WHERE ${isInBatch} AND (${isInvalid})`,
      from,
      to,
    )
    for (const row of invalidRows) repairRow(copy, table, row)
    from = to
    yield
  }
}

type Stored = Readonly<Record<string, unknown>> & { readonly sqliteRowId: number }

function repairRow(copy: TableStore, table: Table, row: Stored): void {
  const values = table.columns.map((column) => sanitizeValue(column, row[column.sqlName]))
  const key = String(values[table.columns.findIndex(({ field }) => field === table.key)])
  const isUnrepairable =
    key === '' || key.length > maxKeyLength || (table === diaryMediaTable && !isOwnPath(key))
  const changes = table.columns.map(({ sqlName }) => `"${sqlName}" = ?`)
  // If another row already has the repaired key, this row is deleted instead of repaired.
  if (
    isUnrepairable ||
    !copy.run(
      `UPDATE OR IGNORE "${table.sqlName}" SET ${changes} WHERE rowid = ?`,
      ...values,
      row.sqliteRowId,
    )
  ) {
    copy.run(`DELETE FROM "${table.sqlName}" WHERE rowid = ?`, row.sqliteRowId)
  }
}

/** Returns the value if it is valid for its column, or else a valid replacement, such as 0 for a number out of range. */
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

/** Returns an SQL condition for values that `sanitizeValue` may have to change. */
function isInvalidColumn(named: NamedColumn): string {
  const { sqlName, column } = named
  const name = `"${sqlName}"`
  const isInvalid = {
    text: () =>
      `typeof(${name}) <> 'text' OR instr(${name}, char(0))${/path$/i.test(sqlName) ? ` OR ${isUnusualPath(name)}` : ''}`,
    boolean: () => `${name} IS NOT 0 AND ${name} IS NOT 1`,
    integer: () => isInvalidNumber(name, ...boundsOf(named)),
    real: () => `typeof(${name}) <> 'real' OR ${name} NOT BETWEEN ${boundsOf(named).join(' AND ')}`,
  }[column.type]()
  return column.isNullable ? `${name} IS NOT NULL AND (${isInvalid})` : `(${isInvalid})`
}

const isInvalidNumber = (name: string, first: number, last: number) =>
  `typeof(${name}) <> 'integer' OR ${name} NOT BETWEEN ${first} AND ${last}`

const isUnusualPath = (name: string) =>
  `${name} GLOB '*[/\\]*' OR ${name} GLOB '.*' OR octet_length(${name}) > 200`

/** Whether a media path is a web link, or leads to a file below the diary's folder with names that a file system accepts. */
function isOwnPath(path: string): boolean {
  if (isWebLink(path)) return true
  const names = path.replace(/^\/(?=(image|homeBackground)\/)/, '').split(/[/\\]/)
  return names.every((name) => /^(?!\.{1,2}$)[^\0]+$/.test(name) && Buffer.byteLength(name) <= 255)
}
