import type Database from 'better-sqlite3'
import { newId } from '#core/db/new_id.ts'
import { legible } from './legible.ts'
import type { StoredRow, StoredValue } from './stored_rows.ts'

interface StoredColumn {
  readonly name: string
  readonly type: string
  readonly notnull: number
  readonly dflt_value: string | null
  readonly pk: number
}

/** Which rows a table can hold: so they are known where nothing leads to them any more. */
export class TableShape {
  readonly name: string
  readonly #columns: readonly StoredColumn[]

  constructor(db: Database.Database, name: string) {
    this.name = name
    this.#columns = db.prepare('SELECT * FROM pragma_table_info(?)').all(name) as StoredColumn[]
  }

  /** How many columns the row lacks, because it is older than they are; nothing when it is none of this table's. */
  lackOf({ values }: StoredRow): number | undefined {
    const lack = this.#columns.length - values.length
    const fits = this.#columns.every((column, index) => holds(column, values[index]))
    return fits && lack >= 0 ? lack : undefined
  }

  /** Of rows that claim one place the newest stays, and of those the first. */
  write(db: Database.Database, rows: readonly StoredRow[]): void {
    const times = this.#columns.flatMap(({ name }, index) => (changeTimes.has(name) ? index : []))
    const newest = ({ values }: StoredRow) => Math.max(0, ...times.map((index) => Number(values[index]) || 0))
    const statements = this.#columns.map((_, index) => {
      const names = this.#columns.slice(0, index + 1).map(({ name }) => `"${name}"`)
      const places = names.map(() => '?')
      return `INSERT OR IGNORE INTO "${this.name}" (${names}, rowid) VALUES (${places}, ?)`
    })
    for (const isListed of [true, false]) {
      // An odd value is no reason to leave a row out, but one to doubt that it is a row.
      db.pragma(`ignore_check_constraints = ${isListed}`)
      const prepared = statements.map((sql) => db.prepare(sql))
      const found = rows.filter((row) => row.isListed === isListed)
      for (const { rowid, values } of found.toSorted((one, other) => newest(other) - newest(one))) {
        // Whoever reads bytes counts on all of them.
        if (values.some((value) => Buffer.isBuffer(value) && (!isListed || value.includes(hole)))) continue
        const found = this.#legible(values)
        if (found) prepared[found.length - 1]?.run(...found, rowid)
      }
    }
  }

  /** The values without their bad spots, unless nothing else is left. */
  #legible(values: readonly StoredValue[]): StoredValue[] | undefined {
    const texts = values.map((value) => (typeof value === 'string' ? legible(value) : value))
    const isHurt = texts.some((text, index) => text !== values[index])
    if (isHurt && !texts.some((text) => typeof text === 'string' && text !== '')) return undefined
    return this.#columns.slice(0, values.length).map(({ name, notnull, pk }, index) => {
      const value = texts[index] ?? (notnull ? '' : null)
      if (isHurt && pk && value === '') return newId()
      // Another device that has the whole row has the later one.
      return isHurt && name === 'update_time' && typeof value === 'bigint' ? value - 1n : value
    })
  }
}

const hole = Buffer.alloc(64)

const changeTimes = new Set(['create_time', 'update_time', 'diary_deleted_time', 'tag_deleted_time'])

function holds({ type, notnull, dflt_value }: StoredColumn, value: StoredValue | undefined): boolean {
  if (value === undefined) return !notnull || dflt_value !== null
  if (value === null) return !notnull
  return (type === 'TEXT') === (typeof value === 'string')
}
