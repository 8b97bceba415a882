import { allSchemaEntities } from '#common/tables/all_schema_entities.ts'
import { createTableSql, type Table } from '#common/tables/table.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import { migratImagesToMedias } from './media/migrat_images_to_medias.ts'
import { createMergeTables } from './merge/merge_tables.ts'
import { addDefaultThemes, keepTemplatesInOrder } from './seed/add_default_themes.ts'
import { addWelcomeEntries } from './seed/add_welcome_entries.ts'
import type { TableStore } from './table_store.ts'

/** The file keeps it as its user version. */
export const schemaVersion = 28

const indexes = [
  'date_of_piece ON vomo_diary_piece (date)',
  'piece_of_rel ON vomo_diary_piece_tag_rel (piece_id)',
  'tag_of_rel ON vomo_diary_piece_tag_rel (tag_id)',
  'diary_of_comment ON vomo_diary_comment (diary)',
  'diary_of_media ON diary_media (diary)',
  'comment_of_media ON diary_media (comment)',
]

/** Some versions forgot when a photo was added, by which others put them in order. */
const giveMediasTheirTime = `
  UPDATE diary_media SET create_time = position + max(1, coalesce(
    (SELECT create_time FROM vomo_diary_piece WHERE id = diary),
    (SELECT create_time FROM vomo_diary_comment WHERE id = comment), update_time, 0))
  WHERE create_time = 0`

/** 0 for a new file. */
export function storedVersion(db: TableStore): number {
  return db.get<{ user_version: number }>('PRAGMA user_version')?.user_version ?? 0
}

/**
 * Gives a file all that this version of the diary expects, whether it is new, comes from an older version, or was left
 * unfinished by one. It happens as a whole or not at all: a diary that is killed or finds the disk full on the way still
 * has the file that it had, under its old version.
 */
export function migrate(db: TableStore): void {
  db.transaction(() => [...stepsToDate(db)])
}

/** The same for a file that nobody needs if it stays unfinished. Nobody waits for it. */
export async function migrateCopy(db: TableStore): Promise<void> {
  await forEachYielding(stepsToDate(db), () => {})
}

function* stepsToDate(db: TableStore): Generator<void> {
  const version = storedVersion(db)
  // An older diary leaves its version, also in a file that this one has used before. One of the same version may have
  // been older too: only this diary makes indexes.
  const hasIndexes = db.get("SELECT 1 FROM sqlite_master WHERE type = 'index' AND name = 'date_of_piece'")
  const isOlder = version < schemaVersion || !hasIndexes
  for (const table of allSchemaEntities) complete(db, table)
  createMergeTables(db)
  for (const index of indexes) yield void db.run(`CREATE INDEX IF NOT EXISTS ${index}`)
  if (version === 0) addWelcomeEntries(db)
  if (version < 14) addDefaultThemes(db)
  keepTemplatesInOrder(db)
  if (isOlder) {
    for (const table of allSchemaEntities) yield* fillGaps(db, table)
    migratImagesToMedias(db, version)
  }
  db.run(giveMediasTheirTime)
  // A newer file gets this version too, and what only it knows stays in it.
  if (version !== schemaVersion) db.run(`PRAGMA user_version = ${schemaVersion}`)
}

/** Creates the table, or adds the columns that an older file has not. */
function complete(db: TableStore, table: Table): void {
  db.run(createTableSql(table))
  const stored = db.all<{ name: string }>('SELECT name FROM pragma_table_info(?)', table.sqlName)
  const names = new Set(stored.map(({ name }) => name))
  for (const { sqlName, column } of table.columns) {
    if (names.has(sqlName)) continue
    db.run(`ALTER TABLE "${table.sqlName}" ADD COLUMN ${column.definition(sqlName)}`)
  }
}

/** Older files were less strict: they may hold nothing where every reader counts on a value, or a text as bytes. */
function* fillGaps(db: TableStore, { sqlName: table, columns }: Table): Generator<void> {
  for (const { sqlName: name, column } of columns) {
    const gap = column.isNullable ? "'blob'" : "'blob', 'null'"
    db.run(
      `UPDATE OR IGNORE "${table}" SET "${name}" = coalesce(CAST("${name}" AS TEXT), ?) WHERE typeof("${name}") IN (${gap})`,
      column.type === 'text' ? '' : 0,
    )
    yield
  }
}
