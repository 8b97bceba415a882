import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import type { Table } from '#common/tables/table.ts'
import type { TableStore } from '#core/db/table_store.ts'

/**
 * Returns an SQL condition: whether `row` wins over `other`, when both are rows of the same entry on two devices. The later
 * update time wins. If both have the same time, an entry that isn't deleted wins, and then one in the recycle bin. So all
 * devices keep the same row.
 */
export const isNewerEntry = (row: string, other: string) => {
  const [one, two] = [row, other].map(
    (name) => `(${name}.update_time, -${name}.deleted, ${name}.deleted_time <= 0)`,
  )
  return `${one} > ${two}`
}

/** Copies rows from the other device's database that are missing here, or that have a later update time there. */
export function copyNewerRows(here: TableStore, table: Table): void {
  const changes = table.columns.map(({ sqlName }) => `"${sqlName}" = excluded."${sqlName}"`)
  const isNewer =
    table === diaryPiece ? isNewerEntry('theirs', 'ours') : 'theirs.update_time > ours.update_time'
  copyRows(here, table, isNewer, changes)
}

const isLaterTagSide = `(excluded.tag_deleted_time, excluded.create_time) >
  (vomo_diary_piece_tag_rel.tag_deleted_time, vomo_diary_piece_tag_rel.create_time)`
const isLaterEntrySide = 'excluded.diary_deleted_time > vomo_diary_piece_tag_rel.diary_deleted_time'

/**
 * Merges links between entries and tags. A tag link has two deletion flags with their own times, one for the entry's side and
 * one for the tag's side: one device may delete the entry while another removes the tag. Each side is merged by its own time.
 * `tag_id` belongs to the tag's side, because it changes when all entries of a tag move to another tag. Older app versions only
 * change `create_time` in this case.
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
