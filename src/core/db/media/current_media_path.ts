import type { TableStore } from '#core/db/table_store.ts'

/** Returns SQL for the new path of a media row whose file was replaced; the SQL yields null if the file wasn't replaced. */
export const replacementPathSql = (row: string) =>
  `CASE WHEN ${row}.deleted = 1 AND json_valid(${row}.extra) THEN ${row}.extra ->> '$.nextPath' END`

const next = `SELECT ${replacementPathSql('diary_media')} AS path FROM diary_media WHERE path = ?`

/**
 * Maximum number of replacements of one file that are followed. Media rows from other devices might refer to each other in a
 * cycle.
 */
const maxReplacements = 20

/** Returns the current path of a photo. `path` may be a path that the photo had before its file was replaced. */
export function currentMediaPath(db: TableStore, path: string): string {
  let last = path
  for (let count = 0; count < maxReplacements; count++) {
    const found = db.get<{ path: string | null }>(next, last)?.path
    if (!found) break
    last = found
  }
  return last
}
