import { existsSync, rmSync } from 'node:fs'
import { join, parse } from 'node:path'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { type DiaryMediaTableData, diaryMediaTable } from '#common/tables/diary_media_table.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { nameInImageFolder } from './name_in_image_folder.ts'
import { mediaAtPath } from './read_medias.ts'
import { markAsReplaced } from './replace_media_file.ts'
import { uniqueMediaPath } from './unique_media_path.ts'

/**
 * Gives a photo another path, with its file, because its own path now belongs to another photo. The old path is kept as the
 * photo's key, so that texts still find it. Returns the new path.
 */
export function resolvePathConflict(db: TableStore, row: DiaryMediaTableData): string {
  const known = tryParseJson(row.extra)
  const facts = isJsonObject(known) ? known : {}
  // The row is only a redirect to the photo's new path (`markAsReplaced`).
  if (typeof facts.nextPath === 'string') return facts.nextPath
  const path = uniqueMediaPath(db, row.path, row, new Set([row.path]))
  const extra = JSON.stringify({ ...facts, name: facts.name || row.path })
  db.upsert(diaryMediaTable, { ...row, path, extra }, 'excluded.update_time > diary_media.update_time')
  return path
}

/**
 * Deletes the file at the old path. It belongs to the photo that has moved away; the file of the new owner will be downloaded
 * from the other device.
 */
export function removeFileAtOldPath(db: TableStore, path: string, own: string): void {
  const [old, file] = [path, own].map((name) => join(db.imageFolder, nameInImageFolder(name))) as [
    string,
    string,
  ]
  if (old === db.imageFolder || old === file || !existsSync(file)) return
  db.beforeFilesDeleted([old])
  rmSync(old, { force: true })
}

interface DuplicateMedia {
  readonly path: string
  readonly own: string
}

/** SQL for the key by which texts refer to a media row. */
export const mediaKeySql = (row: string) =>
  `coalesce(nullif(CASE WHEN json_valid(${row}.extra) THEN ${row}.extra ->> '$.name' END, ''), ${row}.path)`

const duplicates = `
  WITH owners AS (SELECT DISTINCT coalesce(nullif(diary, ''), comment) AS owner FROM batch.diary_media WHERE deleted = 0)
  SELECT old.path, own.path AS own FROM owners
  CROSS JOIN main.diary_media AS own ON (own.diary = owner OR own.comment = owner) AND own.path GLOB '*_*-[0-9]*'
  CROSS JOIN main.diary_media AS old ON old.diary = owner OR old.comment = owner
  WHERE old.deleted = 0 AND own.deleted = 0 AND old.path <> own.path AND ${mediaKeySql('old')} = ${mediaKeySql('own')}`

/**
 * Repairs photos that exist twice in an entry. This happens when two devices sync at the same time and both rename their photo:
 * each then receives the other one under both paths. The row with the original path is marked as moved.
 */
export function resolveMutualRenames(db: TableStore): void {
  for (const { path, own } of db.all<DuplicateMedia>(duplicates)) {
    const old = mediaAtPath(db, path)
    const { name, ext } = parse(path)
    if (old && own.startsWith(`${name}_`) && own.endsWith(ext)) markAsReplaced(db, old, own)
  }
}
