import { fileNameOf } from '#common/files/file_name_of.ts'
import { now } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { fileNamesInTexts, normalizeFileName } from '#core/db/media/file_names_in_texts.ts'

interface MediaRow {
  readonly path: string
  readonly thumbnail: string | null
  /** Name by which texts refer to the media file. */
  readonly key: string | null
  readonly isUsed: number
}

const aMonth = 30 * aDay

/** SQL for the time at which the photo's file was replaced by another one, or 0. */
const newFileTime = "ifnull(CASE WHEN json_valid(media.extra) THEN media.extra ->> '$.nextPathTime' END, 0)"

/**
 * SQL query for all media that the diary has ever had. Media of entries and comments count as used, also in the recycle bin. So
 * do media that have changed within a month: the user can paste a text that contains them, and a device that was offline can
 * bring them back.
 */
const medias = `
  SELECT path, thumbnail_path AS thumbnail, CASE WHEN json_valid(media.extra) THEN CAST(media.extra ->> '$.name' AS TEXT) END AS key,
    CASE WHEN max(media.update_time, ${newFileTime}) > ? THEN 1 WHEN entry.deleted THEN entry.deleted_time = 0 ELSE NOT media.deleted END AS isUsed
  FROM diary_media AS media
  LEFT JOIN vomo_diary_comment AS remark ON remark.id = media.comment
  LEFT JOIN vomo_diary_piece AS entry ON entry.id = coalesce(nullif(media.diary, ''), remark.diary)`

/**
 * SQL query for texts that can refer to a picture without having a media row for it: entries with pictures in them, templates
 * and themes.
 */
const texts = `
  SELECT CAST(event AS TEXT) AS text FROM vomo_diary_piece WHERE (deleted = 0 OR deleted_time = 0) AND event LIKE '%"insert":{%'
  UNION ALL SELECT CAST(template AS TEXT) FROM vomo_diary_template WHERE deleted = 0
  UNION ALL SELECT CAST(theme AS TEXT) FROM vomo_diary_theme WHERE deleted = 0`

interface FileUsage {
  isUsed(name: string): boolean
  /** Whether an entry or a comment has this file, or had it once. */
  isKnown(name: string): boolean
}

/**
 * Reads which files of the image folder are in use. `others` are texts that aren't in the database: the settings, and what
 * isn't saved yet.
 */
export function readFilesInUse(db: AppDb, others: readonly string[]): FileUsage {
  const textsInDatabase = db.all<{ readonly text: string }>(texts).map(({ text }) => text)
  const referencedNames = fileNamesInTexts([...textsInDatabase, ...others])
  const used = new Set(referencedNames)
  const known = new Set<string>()
  for (const { path, thumbnail, key, isUsed } of db.all<MediaRow>(medias, now() - aMonth)) {
    const names = [path, thumbnail ?? ''].map((file) => normalizeFileName(fileNameOf(file)))
    const isReferenced = [...names, normalizeFileName(key ?? '')].some((name) => referencedNames.has(name))
    for (const name of names) {
      known.add(name)
      if (isUsed || isReferenced) used.add(name)
    }
  }
  return {
    isUsed: (name) => used.has(normalizeFileName(name)),
    isKnown: (name) => known.has(normalizeFileName(name)),
  }
}
