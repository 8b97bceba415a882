import type { AppDb } from '#core/db/app_db.ts'

/** The stored paths of all files that entries and comments show, those of videos followed by their still pictures. */
export function getLocalMedias(db: AppDb): string[] {
  const rows = db.all<{ path: string; thumbnail: string | null }>(
    `SELECT path, CASE WHEN media_type IN (1, 4) THEN thumbnail_path END AS thumbnail
     FROM diary_media
     WHERE deleted = 0 AND path NOT GLOB 'http*://*'
       AND (coalesce(diary, '') = '' OR diary IN (SELECT id FROM vomo_diary_piece WHERE deleted = 0))
       AND (coalesce(comment, '') = '' OR comment IN (SELECT id FROM vomo_diary_comment WHERE deleted = 0))`,
  )
  return rows.flatMap(({ path, thumbnail }) => (thumbnail ? [path, thumbnail] : [path]))
}
