import { unlinkSync } from 'node:fs'
import { join } from 'node:path'
import { Logger } from '#common/logging/logger.ts'
import { inJsonArray } from '#core/db/entries/entry_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { fileNameFromMediaPath } from './file_name_from_media_path.ts'
import { fileNamesInTexts, normalizeFileName } from './file_names_in_texts.ts'

interface Files {
  readonly path: string
  readonly thumbnail: string | null
  /** Name by which the texts of entries refer to this media file. */
  readonly key: string | null
}

/** SQL for all media files, each with the entry to which it belongs, directly or by a comment. */
const filesWithEntry = `
  SELECT path, thumbnail_path AS thumbnail,
    CASE WHEN json_valid(diary_media.extra) THEN CAST(diary_media.extra ->> '$.name' AS TEXT) END AS key
  FROM diary_media
  LEFT JOIN vomo_diary_comment AS remark ON remark.id = diary_media.comment
  LEFT JOIN vomo_diary_piece AS entry ON entry.id = coalesce(nullif(diary_media.diary, ''), remark.diary)`

/** SQL for the texts of templates. A new entry that is made from a template uses the photos in the template's text. */
const templates = 'SELECT CAST(template AS TEXT) AS text FROM vomo_diary_template WHERE deleted = 0'

const namesOf = (files: readonly Files[]) =>
  files.flatMap(({ path, thumbnail }) => [path, thumbnail ?? '']).map(fileNameFromMediaPath)

/**
 * Deletes the files of entries that were deleted for good. A file stays if another entry uses it, also one in the recycle bin,
 * or if it is mentioned in a template or in `unsaved`, the texts that the page is editing or has cut out. The clean-up of
 * unused files later removes files that turn out to be unneeded, or that couldn't be deleted here.
 */
export function deleteFilesOfEntries(
  db: TableStore,
  diaries: readonly string[],
  unsaved: readonly string[],
): void {
  const mentionedNames = fileNamesInTexts([
    ...unsaved,
    ...db.all<{ text: string }>(templates).map(({ text }) => text),
  ])
  const isMentioned = ({ path, key }: Files) =>
    mentionedNames.has(normalizeFileName(fileNameFromMediaPath(path))) ||
    mentionedNames.has(normalizeFileName(key ?? ''))
  const files = db.all<Files>(`${filesWithEntry} WHERE entry.id ${inJsonArray}`, JSON.stringify(diaries))
  const deletable = new Set(namesOf(files.filter((file) => !isMentioned(file))))
  deletable.delete('')
  if (deletable.size === 0) return
  for (const name of namesOf(db.all<Files>(`${filesWithEntry} WHERE ifnull(entry.deleted_time, 0) = 0`))) {
    deletable.delete(name)
  }
  db.beforeFilesDeleted([...deletable].map((name) => join(db.imageFolder, name)))
  for (const name of deletable) {
    try {
      unlinkSync(join(db.imageFolder, name))
    } catch (error) {
      const { code } = error as NodeJS.ErrnoException
      if (code !== 'ENOENT') new Logger('AppDb').severe('Could not delete a file of a deleted entry', error)
    }
  }
}
