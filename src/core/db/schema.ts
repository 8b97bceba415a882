import Database from 'better-sqlite3'
import { allSchemaEntities } from '#common/tables/all_schema_entities.ts'
import { createTableSql, type Table } from '#common/tables/table.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import { migratImagesToMedias } from './media/migrat_images_to_medias.ts'
import { createMergeBookkeepingTables } from './merge/create_merge_bookkeeping_tables.ts'
import { repairCreateTableSql } from './rescue/repair_create_table_sql.ts'
import { addDefaultTemplates, correctTemplateCreateTimes } from './seed/add_default_templates.ts'
import { addDefaultThemes } from './seed/add_default_themes.ts'
import { addWelcomeEntries } from './seed/add_welcome_entries.ts'
import type { TableStore } from './table_store.ts'

/** Current version of the database schema. It is stored in the database file as `user_version`. */
export const schemaVersion = 28

const indexes = [
  'date_of_piece ON vomo_diary_piece (date)',
  'piece_of_rel ON vomo_diary_piece_tag_rel (piece_id)',
  'tag_of_rel ON vomo_diary_piece_tag_rel (tag_id)',
  'diary_of_comment ON vomo_diary_comment (diary)',
  'diary_of_media ON diary_media (diary)',
  'comment_of_media ON diary_media (comment)',
]

/** SQL that sets missing creation times of photos. Some app versions stored none, but other versions sort photos by them. */
const setMissingMediaTimes = `
  UPDATE diary_media SET create_time = position + max(1, coalesce(
    (SELECT create_time FROM vomo_diary_piece WHERE id = diary),
    (SELECT create_time FROM vomo_diary_comment WHERE id = comment), update_time, 0))
  WHERE create_time = 0`

/** Returns the schema version of a database file, or 0 for a new file. */
export function storedSchemaVersion(db: TableStore): number {
  return db.get<{ user_version: number }>('PRAGMA user_version')?.user_version ?? 0
}

/**
 * Brings a new or older database file to the current schema, also one whose upgrade was interrupted. It runs in one
 * transaction: if the app is killed or the disk is full, the file keeps its old content and version.
 */
export function migrate(db: TableStore): void {
  db.transaction(() => [...migrationSteps(db)])
}

/**
 * Brings a temporary copy of a database to the current schema. It runs in small steps without a transaction, because an
 * unfinished copy is thrown away.
 */
export async function migrateCopy(db: TableStore): Promise<void> {
  await forEachYielding(migrationSteps(db), () => {})
}

function* migrationSteps(db: TableStore): Generator<void> {
  const version = storedSchemaVersion(db)
  // The stored version is lower than the current one if an older app version has opened the database, even after this one had.
  // A database without our indexes counts as older too: an earlier app, which creates no indexes, may have stored the current
  // version although its upgrade was interrupted.
  const hasIndexes = db.get("SELECT 1 FROM sqlite_master WHERE type = 'index' AND name = 'date_of_piece'")
  const isOlder = version < schemaVersion || !hasIndexes
  rejectDamagedNames(db)
  for (const table of allSchemaEntities) createOrExtendTable(db, table)
  createMergeBookkeepingTables(db)
  for (const index of indexes) yield void db.run(`CREATE INDEX IF NOT EXISTS ${index}`)
  if (version === 0) addWelcomeEntries(db)
  if (version < 14) {
    addDefaultThemes(db)
    addDefaultTemplates(db)
  }
  correctTemplateCreateTimes(db)
  if (isOlder) {
    for (const table of allSchemaEntities) yield* replaceInvalidValues(db, table)
    migratImagesToMedias(db, version)
  }
  db.run(setMissingMediaTimes)
  // A database of a newer app version gets the current version number too. Its additional columns and tables stay.
  if (version !== schemaVersion) db.run(`PRAGMA user_version = ${schemaVersion}`)
}

function rejectDamagedNames(db: TableStore): void {
  const tables = "SELECT name, sql FROM sqlite_schema WHERE type = 'table'"
  for (const { name, sql } of db.all<{ name: string; sql: string }>(tables)) {
    if (repairCreateTableSql(name, sql) !== sql)
      throw new Database.SqliteError(`A column of ${name} has a damaged name`, 'SQLITE_CORRUPT')
  }
}

/** Creates a table, or adds the columns that it lacks in an older database. */
function createOrExtendTable(db: TableStore, table: Table): void {
  db.run(createTableSql(table))
  const stored = db.all<{ name: string }>('SELECT name FROM pragma_table_info(?)', table.sqlName)
  const names = new Set(stored.map(({ name }) => name))
  for (const { sqlName, column } of table.columns) {
    if (names.has(sqlName)) continue
    db.run(`ALTER TABLE "${table.sqlName}" ADD COLUMN ${column.definition(sqlName)}`)
  }
}

/**
 * Replaces values that older app versions could store, but that the code doesn't expect: NULL by an empty text or 0, and binary
 * data by text.
 */
function* replaceInvalidValues(db: TableStore, { sqlName: table, columns }: Table): Generator<void> {
  for (const { sqlName: name, column } of columns) {
    const invalidTypes = column.isNullable ? "'blob'" : "'blob', 'null'"
    db.run(
      `UPDATE OR IGNORE "${table}" SET "${name}" = coalesce(CAST("${name}" AS TEXT), ?)
       WHERE typeof("${name}") IN (${invalidTypes})`,
      column.type === 'text' ? '' : 0,
    )
    yield
  }
}
