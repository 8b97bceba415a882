import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import type { Table } from '#common/tables/table.ts'
import type { TableStore } from '#core/db/table_store.ts'

/** Copies rows that are missing here, or that have a later update time in the other database. */
export function copyNewerRows(here: TableStore, table: Table): void {
  const changes = table.columns.map(({ sqlName }) => `"${sqlName}" = excluded."${sqlName}"`)
  copyRows(here, table, 'theirs.update_time > ours.update_time', changes)
}

const isLaterTagSide = `(excluded.tag_deleted_time, excluded.create_time) >
  (vomo_diary_piece_tag_rel.tag_deleted_time, vomo_diary_piece_tag_rel.create_time)`
const isLaterEntrySide = 'excluded.diary_deleted_time > vomo_diary_piece_tag_rel.diary_deleted_time'

/**
 * A tag link has two deletion flags with their own times, one for the entry's side and one for the tag's side: one device may
 * delete the entry while another removes the tag. Each side is merged by its own time. `tag_id` belongs to the tag's side,
 * because it changes when all entries of a tag move to another tag. Older app versions only change `create_time` then.
 */
export function copyNewerTagLinks(here: TableStore): void {
  const later = (isLater: string, column: string) =>
    `${column} = iif(${isLater}, excluded.${column}, ${column})`
  copyRows(
    here,
    diaryPieceTagRel,
    `theirs.create_time > ours.create_time OR theirs.tag_deleted_time > ours.tag_deleted_time
     OR theirs.diary_deleted_time > ours.diary_deleted_time`,
    [
      ...['tag_id', 'tag_deleted', 'tag_deleted_time'].map((column) => later(isLaterTagSide, column)),
      ...['diary_deleted', 'diary_deleted_time'].map((column) => later(isLaterEntrySide, column)),
      'create_time = max(create_time, excluded.create_time)',
    ],
  )
}

function copyRows(here: TableStore, table: Table, isNewer: string, changes: readonly string[]): void {
  const { sqlName, key, columns } = table
  here.run(
    `INSERT INTO main."${sqlName}" (${columns.map((column) => `"${column.sqlName}"`)})
     SELECT ${columns.map((column) => `theirs."${column.sqlName}"`)}
     FROM batch."${sqlName}" AS theirs LEFT JOIN main."${sqlName}" AS ours ON ours."${key}" = theirs."${key}"
     WHERE ours."${key}" IS NULL OR ${isNewer}
     ON CONFLICT ("${key}") DO UPDATE SET ${changes}`,
  )
}
