import { DiaryMedia } from '#common/records/media/diary_media.ts'
import { mediaKeyOf } from '#common/records/media/find_media.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { currentMediaPath, replacementPathSql } from '#core/db/media/current_media_path.ts'
import { linkRenamedFile } from '#core/db/media/link_renamed_file.ts'
import { mediaAtPath } from '#core/db/media/read_medias.ts'
import { markAsReplaced, withFile } from '#core/db/media/replace_media_file.ts'
import type { TableStore } from '#core/db/table_store.ts'

interface ReplacedFile {
  readonly from: string
  readonly to: string
  /** 1 if the other device shows the photo twice, because its older app version doesn't know that files can be replaced. */
  readonly isShownTwice: number
}

/** Returns SQL for photos whose file was replaced on one device, while the other device doesn't know this yet. */
const replacedFilesSql = (there: 'ours' | 'theirs', other: 'ours' | 'theirs', known: string) => `
  SELECT path AS "from", ${replacementPathSql(there)} AS "to",
    ${replacementPathSql(there)} IN (SELECT path FROM ${known}.diary_media) AS isShownTwice
  FROM main.diary_media AS ours JOIN batch.diary_media AS theirs USING (path)
  WHERE ${replacementPathSql(there)} IS NOT NULL AND ${replacementPathSql(other)} IS NULL`

/** Finds photos whose file was replaced on one of the two devices. Must run before rows are copied. */
export const findFilesReplacedOnOneDevice = (db: TableStore): readonly ReplacedFile[] =>
  db.all<ReplacedFile>(
    `${replacedFilesSql('ours', 'theirs', 'batch')} UNION ALL ${replacedFilesSql('theirs', 'ours', 'main')}`,
  )

/**
 * Applies changes that a device has made to a photo under its old path, for example its removal from the entry, to the row with
 * the new path. Must run after rows were copied.
 */
export function mergeFileReplacements(db: TableStore, files: readonly ReplacedFile[]): void {
  for (const { from, to, isShownTwice } of files) {
    const [old, media] = [mediaAtPath(db, from), mediaAtPath(db, currentMediaPath(db, to))]
    if (!old || !media || !isSamePhoto(old, media)) continue
    linkRenamedFile(db.imageFolder, from, media)
    if (currentMediaPath(db, from) !== from) continue
    markAsReplaced(db, old, media.path)
    // A user who sees the photo twice and removes one of them wants to keep the other.
    const isOldRowRight =
      isShownTwice && old.deleted !== media.deleted ? media.deleted : old.updateTime > media.updateTime
    if (isOldRowRight) db.replace(diaryMediaTable, DiaryMedia.toData(withFile(old, media, mediaKeyOf(media))))
  }
}

/**
 * Whether the rows at the old and the new path are the same photo in the same entry. By now, another photo may have the old
 * path.
 */
function isSamePhoto(old: DiaryMedia, media: DiaryMedia): boolean {
  const ownerOf = ({ diary, comment }: DiaryMedia) => diary || comment
  return ownerOf(old) === ownerOf(media) && [mediaKeyOf(media), ''].includes(mediaKeyOf(old))
}
