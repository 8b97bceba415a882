import type { TableStore } from '#core/db/table_store.ts'

/** SQL for the new path of a media row whose file was replaced; null if it wasn't. */
export const replacementPathSql = (row: string) =>
  `CASE WHEN ${row}.deleted = 1 AND json_valid(${row}.extra) THEN ${row}.extra ->> '$.nextPath' END`

const next = `SELECT ${replacementPathSql('diary_media')} AS path FROM diary_media WHERE path = ?`

/** Limit for the number of replacements. Rows from other devices might form a cycle. */
const maxReplacements = 20

/** Returns the current path of a photo that had this path before its file was replaced. */
export function currentMediaPath(db: TableStore, path: string): string {
  let last = path
  for (let count = 0; count < maxReplacements; count++) {
    const found = db.get<{ path: string | null }>(next, last)?.path
    if (!found) break
    last = found
  }
  return last
}
