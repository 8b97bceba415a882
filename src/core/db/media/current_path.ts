import type { TableStore } from '#core/db/table_store.ts'

/** SQL for the path that a photo has got in the place of the one in this row; null where it has got none. */
export const replacementPathSql = (row: string) =>
  `CASE WHEN ${row}.deleted = 1 AND json_valid(${row}.extra) THEN ${row}.extra ->> '$.nextPath' END`

const next = `SELECT ${replacementPathSql('diary_media')} AS path FROM diary_media WHERE path = ?`

/** More new files than a photo gets in its life. Rows of other devices might lead in a circle. */
const mostFiles = 20

/** Where a photo lies by now that once was at this path. */
export function currentPath(db: TableStore, path: string): string {
  let last = path
  for (let count = 0; count < mostFiles; count++) {
    const found = db.get<{ path: string | null }>(next, last)?.path
    if (!found) break
    last = found
  }
  return last
}
