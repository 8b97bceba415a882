import type { AppDb } from '#core/db/app_db.ts'

const rowsPerBatch = 2000

export interface ReferencedMediaFile {
  readonly path: string
  /** Size of the media file in bytes that is stored in the database, or 0 if unknown. */
  readonly size: number
}

/**
 * Yields the files of all media in entries and comments. A video is followed by its thumbnail, a live photo by its video. The
 * database rows are read in batches, because there can be 50,000.
 */
export function* referencedMediaFiles(db: AppDb): Iterable<ReferencedMediaFile> {
  for (let lastPath: string | undefined = ''; lastPath !== undefined; ) {
    const rows: (ReferencedMediaFile & { thumbnail: string | null })[] = db.all(
      `SELECT path, size, CASE WHEN media_type IN (1, 4) THEN thumbnail_path END AS thumbnail
       FROM diary_media
       WHERE path > ? AND deleted = 0 AND path NOT GLOB 'http*://*'
         AND (coalesce(diary, '') = '' OR EXISTS (SELECT 1 FROM vomo_diary_piece WHERE id = diary_media.diary AND deleted = 0))
         AND (coalesce(comment, '') = '' OR EXISTS (SELECT 1 FROM vomo_diary_comment WHERE id = diary_media.comment AND deleted = 0))
       ORDER BY path LIMIT ${rowsPerBatch}`,
      lastPath,
    )
    for (const { path, size, thumbnail } of rows) {
      yield { path, size }
      if (thumbnail) yield { path: thumbnail, size: 0 }
    }
    lastPath = rows.at(-1)?.path
  }
}
