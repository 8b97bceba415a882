import { unlinkSync } from 'node:fs'
import { join } from 'node:path'
import { Logger } from '#common/logging/logger.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { isOneOf } from '#core/db/entries/entry_conditions.ts'
import { storedName } from './stored_name.ts'

interface Files {
  readonly path: string
  readonly thumbnail: string | null
}

/** Every media row with its entry, also where a comment has it. */
const filesWithEntry = `
  SELECT path, thumbnail_path AS thumbnail FROM diary_media
  LEFT JOIN vomo_diary_comment AS remark ON remark.id = diary_media.comment
  LEFT JOIN vomo_diary_piece AS entry ON entry.id = coalesce(nullif(diary_media.diary, ''), remark.diary)`

const namesOf = (files: readonly Files[]) =>
  files.flatMap(({ path, thumbnail }) => [path, thumbnail ?? '']).map(storedName)

/**
 * Deletes the files that only these entries have, once they are gone for good. What any other entry names stays, also
 * one in the recycle bin. A file that can't be deleted is found by the diary's own clean-up later.
 */
export function deleteFilesOf(db: AppDb, diaries: readonly string[]): void {
  const mayGo = new Set(
    namesOf(db.all<Files>(`${filesWithEntry} WHERE entry.id ${isOneOf}`, JSON.stringify(diaries))),
  )
  mayGo.delete('')
  if (mayGo.size === 0) return
  for (const name of namesOf(db.all<Files>(`${filesWithEntry} WHERE ifnull(entry.deleted_time, 0) = 0`))) {
    mayGo.delete(name)
  }
  for (const name of mayGo) {
    try {
      unlinkSync(join(db.imageFolder, name))
    } catch (error) {
      const { code } = error as NodeJS.ErrnoException
      if (code !== 'ENOENT') new Logger('AppDb').severe('A file of a deleted entry is left behind', error)
    }
  }
}
