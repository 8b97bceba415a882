import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { type DiaryMediaTableData, diaryMediaTable } from '#common/tables/media_table.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { uniqueMediaPath } from './unique_media_path.ts'

/**
 * Gives a photo and its file another path, because the old path now belongs to a different photo. The old path is kept as the
 * photo's key, so that texts still find it. Returns the new path.
 */
export function resolvePathConflict(db: TableStore, row: DiaryMediaTableData): string {
  const known = tryParseJson(row.extra)
  const facts = isJsonObject(known) ? known : {}
  // This row doesn't describe a photo any more. It only refers to the photo's new path (`markAsReplaced`).
  if (typeof facts.nextPath === 'string') return facts.nextPath
  const path = uniqueMediaPath(db, row.path, row, new Set([row.path]))
  const extra = JSON.stringify({ ...facts, name: facts.name || row.path })
  db.upsert(diaryMediaTable, { ...row, path, extra }, 'excluded.update_time > diary_media.update_time')
  return path
}
