import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { mediaKeyOf } from '#common/records/media/find_media.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { currentPath, replacementPathSql } from '#core/db/media/current_path.ts'
import { mediaAt } from '#core/db/media/read_medias.ts'
import { markAsMoved, withFile } from '#core/db/media/replace_file.ts'
import type { TableStore } from '#core/db/table_store.ts'

interface GivenFile {
  readonly from: string
  readonly to: string
  /** An older version, which can't tell that it is one photo, has shown both there. */
  readonly wasTwice: number
}

/** Photos that have got new files on one side, of which the other one has not heard. */
const given = (there: 'ours' | 'theirs', other: 'ours' | 'theirs', known: string) => `
  SELECT path AS "from", ${replacementPathSql(there)} AS "to", ${replacementPathSql(there)} IN (SELECT path FROM ${known}.diary_media) AS wasTwice
  FROM main.diary_media AS ours JOIN there.diary_media AS theirs USING (path)
  WHERE ${replacementPathSql(there)} IS NOT NULL AND ${replacementPathSql(other)} IS NULL`

/** Goes before the rows of the other device are taken over. */
export const findReplacedFiles = (db: TableStore): readonly GivenFile[] =>
  db.all<GivenFile>(`${given('ours', 'theirs', 'there')} UNION ALL ${given('theirs', 'ours', 'main')}`)

/**
 * Goes behind it. What was done to a photo on a device that knew it by its old file, such as that somebody took it off its
 * entry, holds for the photo with its new one.
 */
export function applyReplacedFiles(db: TableStore, files: readonly GivenFile[]): void {
  for (const { from, to, wasTwice } of files) {
    if (currentPath(db, from) !== from) continue
    const [old, media] = [mediaAt(db, from), mediaAt(db, currentPath(db, to))]
    if (!old || !media || !isSame(old, media)) continue
    markAsMoved(db, old, media.path)
    // The person who takes off one of two that look alike wants to keep the other.
    const counts =
      wasTwice && old.deleted !== media.deleted ? media.deleted : old.updateTime > media.updateTime
    if (counts) db.replace(diaryMediaTable, DiaryMedia.toData(withFile(old, media, mediaKeyOf(media))))
  }
}

/** Another photo may have come to the old path, and one of the two to another entry. */
function isSame(old: DiaryMedia, media: DiaryMedia): boolean {
  const ownerOf = ({ diary, comment }: DiaryMedia) => diary || comment
  return ownerOf(old) === ownerOf(media) && [mediaKeyOf(media), ''].includes(mediaKeyOf(old))
}
