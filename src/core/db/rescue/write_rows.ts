import Database from 'better-sqlite3'
import { allSchemaEntities } from '#common/tables/all_schema_entities.ts'
import { createTableSql } from '#common/tables/table.ts'
import { knownTextsSql } from '#core/db/merge/known_texts.ts'
import { schemaVersion } from '#core/db/schema.ts'
import { Leaves } from './leaves.ts'
import type { Pages } from './pages.ts'
import type { StoredRow } from './stored_rows.ts'
import { TableShape } from './table_shape.ts'

/** Writes a new file with all tables of a damaged one, also those that only other versions know. */
export function writeRows(pages: Pages, path: string): void {
  const leaves = new Leaves(pages)
  const things = thingsIn(leaves)
  const fresh = new Database(path)
  const make = (isWanted: (thing: Thing) => boolean) => {
    for (const thing of things) if (thing.sql && isWanted(thing)) tryMaking(fresh, thing.sql)
  }
  try {
    // An entry may be lost whose photos are not.
    fresh.pragma('foreign_keys = OFF')
    fresh.transaction(() => {
      make(({ type }) => type === 'table')
      for (const table of allSchemaEntities) fresh.exec(createTableSql(table))
      fresh.exec(knownTextsSql)
      const tables = [...sorted(leaves, things, shapesIn(fresh))]
      if (tables.every(([, rows]) => rows.length === 0)) throw new Error('No row of it can be read')
      for (const [shape, rows] of tables) shape.write(fresh, rows)
      make(({ type }) => type !== 'table')
      fresh.pragma(`user_version = ${pages.userVersion ?? schemaVersion}`)
    })()
  } finally {
    fresh.close()
  }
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
  const firstOf = new Map(things.map(({ name, first }) => [name, first]))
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
