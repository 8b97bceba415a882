import { fileNameOf } from '#common/files/file_name_of.ts'
import { now } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { fileNamesIn, normalizeFileName } from '#core/db/media/file_names_in.ts'

interface Known {
  readonly path: string
  readonly thumbnail: string | null
  /** What texts call it. */
  readonly key: string | null
  readonly isUsed: number
}

const month = 30 * aDay

/** When a photo has got another file in the place of this one. */
const newFileTime = "ifnull(CASE WHEN json_valid(media.extra) THEN media.extra ->> '$.nextPathTime' END, 0)"

/**
 * All media that the diary has ever had. Used are those of entries and comments, also in the recycle bin, and whatever has
 * changed within a month: a text that is pasted brings back what was taken out, and so does a device that was away.
 */
const medias = `
  SELECT path, thumbnail_path AS thumbnail, CASE WHEN json_valid(media.extra) THEN CAST(media.extra ->> '$.name' AS TEXT) END AS key,
    CASE WHEN max(media.update_time, ${newFileTime}) > ? THEN 1 WHEN entry.deleted THEN entry.deleted_time = 0 ELSE NOT media.deleted END AS isUsed
  FROM diary_media AS media
  LEFT JOIN vomo_diary_comment AS remark ON remark.id = media.comment
  LEFT JOIN vomo_diary_piece AS entry ON entry.id = coalesce(nullif(media.diary, ''), remark.diary)`

/** Whatever can name a picture without having it: bodies with pictures in them, templates and themes. */
const texts = `
  SELECT CAST(event AS TEXT) AS text FROM vomo_diary_piece WHERE (deleted = 0 OR deleted_time = 0) AND event LIKE '%"insert":{%'
  UNION ALL SELECT CAST(template AS TEXT) FROM vomo_diary_template WHERE deleted = 0
  UNION ALL SELECT CAST(theme AS TEXT) FROM vomo_diary_theme WHERE deleted = 0`

export interface FileUsage {
  isUsed(name: string): boolean
  /** An entry or a comment has it, or had it once. */
  isKnown(name: string): boolean
}

/**
 * What the diary says of the files in its image folder at this moment. `others` are texts that the database doesn't have:
 * settings, and what is written and not saved yet.
 */
export function readFileUsage(db: AppDb, others: readonly string[]): FileUsage {
  const written = db.all<{ readonly text: string }>(texts).map(({ text }) => text)
  const words = fileNamesIn([...written, ...others])
  const used = new Set(words)
  const known = new Set<string>()
  for (const { path, thumbnail, key, isUsed } of db.all<Known>(medias, now() - month)) {
    const names = [path, thumbnail ?? ''].map((file) => normalizeFileName(fileNameOf(file)))
    const isNamed = [...names, normalizeFileName(key ?? '')].some((name) => words.has(name))
    for (const name of names) {
      known.add(name)
      if (isUsed || isNamed) used.add(name)
    }
  }
  return {
    isUsed: (name) => used.has(normalizeFileName(name)),
    isKnown: (name) => known.has(normalizeFileName(name)),
  }
}
