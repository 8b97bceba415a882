import Database from 'better-sqlite3'
import { allSchemaEntities } from '#common/tables/all_schema_entities.ts'
import { createTableSql } from '#common/tables/table.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { entryHistoriesSql } from '#core/db/merge/entry_histories.ts'
import { knownTextsSql } from '#core/db/merge/known_texts.ts'
import { schemaVersion } from '#core/db/schema.ts'
import { fillHoles } from './fill_holes.ts'
import { Leaves } from './leaves.ts'
import type { Pages } from './pages.ts'
import { indexedOn, type StoredRow } from './stored_rows.ts'
import { TableShape } from './table_shape.ts'

/**
 * Writes a new file with all tables of a damaged one, also those that only other versions know. Answers the days of the
 * entries that are lost.
 */
export function writeRows(pages: Pages, path: string): DayMs[] {
  const leaves = new Leaves(pages)
  const things = thingsIn(leaves)
  const fresh = new Database(path)
  const make = (isWanted: (thing: Thing) => boolean) => {
    for (const thing of things) if (thing.sql && isWanted(thing)) tryMaking(fresh, thing.sql)
  }
  try {
    // An entry may be lost whose photos are not.
    fresh.pragma('foreign_keys = OFF')
    return fresh.transaction(() => {
      make(({ type }) => type === 'table')
      for (const table of allSchemaEntities) fresh.exec(createTableSql(table))
      fresh.exec(knownTextsSql)
      fresh.exec(entryHistoriesSql)
      const tables = [...sorted(leaves, things, shapesIn(fresh))]
      if (tables.every(([, rows]) => rows.length === 0)) throw new Error('No row of it can be read')
      for (const [shape, rows] of tables) shape.write(fresh, rows)
      fillHoles(fresh)
      // Any of them may have what is lost, also one of its own.
      fresh.exec('DROP TABLE IF EXISTS diary_known_snapshot')
      make(({ type }) => type !== 'table')
      fresh.pragma(`user_version = ${pages.userVersion ?? schemaVersion}`)
      return setDays(fresh, daysIn(pages, things))
    })()
  } finally {
    fresh.close()
  }
}

/** The day of each entry by the number of its row, as the index has them. */
function daysIn(pages: Pages, things: readonly Thing[]): ReadonlyMap<number, DayMs> {
  const first = things.find(({ name }) => name === 'date_of_piece')?.first ?? 0
  const found = [...pages.tree(first)].flatMap((number) => indexedOn(pages, pages.at(number)))
  return new Map(found.map(([day, rowid]) => [Number(rowid), Number(day) as DayMs]))
}

/** An entry that has lost its end has lost its day with it. Answers the days of those that are not there at all. */
function setDays(fresh: Database.Database, days: ReadonlyMap<number, DayMs>): DayMs[] {
  const dayOf = fresh.prepare('SELECT date FROM vomo_diary_piece WHERE rowid = ?').pluck()
  const set = fresh.prepare(
    'UPDATE vomo_diary_piece SET date = @day, time = @day, create_time = @day WHERE rowid = @rowid',
  )
  const lost = new Set<DayMs>()
  for (const [rowid, day] of days) {
    const found = dayOf.get(rowid)
    if (found === 0 && day !== 0) set.run({ day, rowid })
    if (found === undefined) lost.add(day)
  }
  return [...lost].sort((one, other) => one - other)
}

/** A table or an index, as the file itself describes it. */
interface Thing {
  readonly type: string
  readonly name: string
  readonly first: number
  readonly sql: string
}

function thingsIn(leaves: Leaves): Thing[] {
  const isThing = ({ values }: StoredRow) =>
    values.length === 5 && (values[0] === 'table' || values[0] === 'index')
  const rows = [...leaves.takeFrom(1), ...leaves.take(isThing)].filter(isThing)
  return rows.map(({ values: [type, name, , first, sql] }) => ({
    type: String(type),
    name: String(name),
    first: Number(first),
    sql: String(sql ?? ''),
  }))
}

/** What can't be made any more, the diary makes by itself. */
function tryMaking(fresh: Database.Database, sql: string): void {
  try {
    fresh.exec(sql)
  } catch {}
}

function shapesIn(fresh: Database.Database): TableShape[] {
  const names = fresh.prepare("SELECT name FROM sqlite_master WHERE type = 'table'").pluck().all()
  return names.map((name) => new TableShape(fresh, String(name)))
}

/** The rows of each table: those to which the file leads, then all others that look like them. */
function sorted(
  leaves: Leaves,
  things: readonly Thing[],
  shapes: readonly TableShape[],
): ReadonlyMap<TableShape, StoredRow[]> {
  const sorted = new Map(shapes.map((shape): [TableShape, StoredRow[]] => [shape, []]))
  const sort = (rows: readonly StoredRow[], table?: TableShape) => {
    for (const row of rows) sorted.get(closest(row, shapes, table) as TableShape)?.push(row)
  }
  const firstOf = new Map(things.toReversed().map(({ name, first }) => [name, first]))
  for (const shape of shapes) sort(leaves.takeFrom(firstOf.get(shape.name) ?? 0), shape)
  sort(leaves.take(() => true))
  return sorted
}

/** A damaged file may also lead to the rows of another table. */
function closest(row: StoredRow, shapes: readonly TableShape[], table?: TableShape): TableShape | undefined {
  if (table?.lackOf(row) !== undefined) return table
  const lacks = shapes.map((shape) => shape.lackOf(row) ?? Number.POSITIVE_INFINITY)
  const least = Math.min(...lacks)
  return least < Number.POSITIVE_INFINITY ? shapes[lacks.indexOf(least)] : row.isListed ? table : undefined
}
