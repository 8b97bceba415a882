import { existsSync, rmSync } from 'node:fs'
import { join, parse } from 'node:path'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { type DiaryMediaTableData, diaryMediaTable } from '#common/tables/diary_media_table.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { mediaAt } from './read_medias.ts'
import { markAsMoved } from './replace_file.ts'
import { storedName } from './stored_name.ts'
import { uniquePath } from './unique_path.ts'

/**
 * Another media has the path of this one, which goes on under a path of its own, and its file with it. A text that names it by
 * the old one still finds it. Answers the new path.
 */
export function resolvePathConflict(db: TableStore, row: DiaryMediaTableData): string {
  const known = tryParseJson(row.extra)
  const facts = isJsonObject(known) ? known : {}
  // It is no media any more, and only says where that went.
  if (typeof facts.nextPath === 'string') return facts.nextPath
  const path = uniquePath(db, row.path, row, new Set([row.path]))
  const extra = JSON.stringify({ ...facts, name: facts.name || row.path })
  db.upsert(diaryMediaTable, { ...row, path, extra }, 'excluded.update_time > diary_media.update_time')
  return path
}

/** The file that still lies under the old path is not the one that is meant by it now. That one comes from where it is. */
export function removeFileAtOldPath(db: TableStore, path: string, own: string): void {
  const [old, file] = [path, own].map((name) => join(db.imageFolder, storedName(name))) as [string, string]
  if (old === db.imageFolder || old === file || !existsSync(file)) return
  db.onFilesLeave([old])
  rmSync(old, { force: true })
}

interface Twice {
  readonly path: string
  readonly own: string
}

const keyIn = (row: string) =>
  `coalesce(nullif(CASE WHEN json_valid(${row}.extra) THEN ${row}.extra ->> '$.name' END, ''), ${row}.path)`

const twice = `
  WITH owners AS (SELECT DISTINCT coalesce(nullif(diary, ''), comment) AS owner FROM there.diary_media WHERE deleted = 0)
  SELECT old.path, own.path AS own FROM owners
  CROSS JOIN main.diary_media AS own ON (own.diary = owner OR own.comment = owner) AND own.path GLOB '*_*-[0-9]*'
  CROSS JOIN main.diary_media AS old ON old.diary = owner OR old.comment = owner
  WHERE old.deleted = 0 AND own.deleted = 0 AND old.path <> own.path AND ${keyIn('old')} = ${keyIn('own')}`

/**
 * Two devices that sync at once each give way to the other, and then hear of each other's media under both names. What lies
 * under the first one is anybody's.
 */
export function resolveMutualRenames(db: TableStore): void {
  for (const { path, own } of db.all<Twice>(twice)) {
    const old = mediaAt(db, path)
    const { name, ext } = parse(path)
    if (old && own.startsWith(`${name}_`) && own.endsWith(ext)) markAsMoved(db, old, own)
  }
}
