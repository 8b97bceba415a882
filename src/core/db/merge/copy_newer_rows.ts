import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import type { Table } from '#common/tables/table.ts'
import type { TableStore } from '#core/db/table_store.ts'

/** Takes over the rows that are new here, or later in the other diary. */
export function copyNewerRows(here: TableStore, table: Table): void {
  const changes = table.columns.map(({ sqlName }) => `"${sqlName}" = excluded."${sqlName}"`)
  take(here, table, 'theirs.update_time > ours.update_time', changes)
}

const byTag = `(excluded.tag_deleted_time, excluded.create_time) >
  (vomo_diary_piece_tag_rel.tag_deleted_time, vomo_diary_piece_tag_rel.create_time)`
const byDiary = 'excluded.diary_deleted_time > vomo_diary_piece_tag_rel.diary_deleted_time'

/**
 * The two sides of a link go their own ways: one device may have deleted the entry while the other took the tag off. The
 * tag itself changes with its side when all entries of one tag move to another; older versions tell it by the time of
 * the link alone.
 */
export function copyNewerTagLinks(here: TableStore): void {
  const later = (isLater: string, column: string) =>
    `${column} = iif(${isLater}, excluded.${column}, ${column})`
  take(
    here,
    diaryPieceTagRel,
    `theirs.create_time > ours.create_time OR theirs.tag_deleted_time > ours.tag_deleted_time
     OR theirs.diary_deleted_time > ours.diary_deleted_time`,
    [
      ...['tag_id', 'tag_deleted', 'tag_deleted_time'].map((column) => later(byTag, column)),
      ...['diary_deleted', 'diary_deleted_time'].map((column) => later(byDiary, column)),
      'create_time = max(create_time, excluded.create_time)',
    ],
  )
}

function take(here: TableStore, table: Table, isNewer: string, changes: readonly string[]): void {
  const { sqlName, key, columns } = table
  here.run(
    `INSERT INTO main."${sqlName}" (${columns.map((column) => `"${column.sqlName}"`)})
     SELECT ${columns.map((column) => `theirs."${column.sqlName}"`)}
     FROM there."${sqlName}" AS theirs LEFT JOIN main."${sqlName}" AS ours ON ours."${key}" = theirs."${key}"
     WHERE ours."${key}" IS NULL OR ${isNewer}
     ON CONFLICT ("${key}") DO UPDATE SET ${changes}`,
  )
}
