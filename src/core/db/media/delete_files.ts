import { unlinkSync } from 'node:fs'
import { join } from 'node:path'
import { Logger } from '#common/logging/logger.ts'
import { inJsonArray } from '#core/db/entries/entry_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { fileNamesIn, normalizeFileName } from './file_names_in.ts'
import { storedName } from './stored_name.ts'

interface Files {
  readonly path: string
  readonly thumbnail: string | null
  /** What texts call it. */
  readonly key: string | null
}

/** Every media row with its entry, also where a comment has it. */
const filesWithEntry = `
  SELECT path, thumbnail_path AS thumbnail,
    CASE WHEN json_valid(diary_media.extra) THEN CAST(diary_media.extra ->> '$.name' AS TEXT) END AS key
  FROM diary_media
  LEFT JOIN vomo_diary_comment AS remark ON remark.id = diary_media.comment
  LEFT JOIN vomo_diary_piece AS entry ON entry.id = coalesce(nullif(diary_media.diary, ''), remark.diary)`

/** An entry that begins with one takes the photos that it names. */
const templates = 'SELECT CAST(template AS TEXT) AS text FROM vomo_diary_template WHERE deleted = 0'

const namesOf = (files: readonly Files[]) =>
  files.flatMap(({ path, thumbnail }) => [path, thumbnail ?? '']).map(storedName)

/**
 * Deletes the files that only these entries have, once they are gone for good. What any other entry names stays, also
 * one in the recycle bin, what a template names, and what the page has in `unsaved`: texts that were cut out, or are
 * written at the moment. The diary's own clean-up finds it later if nobody needs it, and a file that can't be deleted.
 */
export function deleteFilesOf(db: TableStore, diaries: readonly string[], unsaved: readonly string[]): void {
  const named = fileNamesIn([...unsaved, ...db.all<{ text: string }>(templates).map(({ text }) => text)])
  const isNamed = ({ path, key }: Files) =>
    named.has(normalizeFileName(storedName(path))) || named.has(normalizeFileName(key ?? ''))
  const files = db.all<Files>(`${filesWithEntry} WHERE entry.id ${inJsonArray}`, JSON.stringify(diaries))
  const mayGo = new Set(namesOf(files.filter((file) => !isNamed(file))))
  mayGo.delete('')
  if (mayGo.size === 0) return
  for (const name of namesOf(db.all<Files>(`${filesWithEntry} WHERE ifnull(entry.deleted_time, 0) = 0`))) {
    mayGo.delete(name)
  }
  db.onFilesLeave([...mayGo].map((name) => join(db.imageFolder, name)))
  for (const name of mayGo) {
    try {
      unlinkSync(join(db.imageFolder, name))
    } catch (error) {
      const { code } = error as NodeJS.ErrnoException
      if (code !== 'ENOENT') new Logger('AppDb').severe('A file of a deleted entry is left behind', error)
    }
  }
}
