import type { DiaryPieceData } from '#common/tables/entry_table.ts'
import type { TableStore } from '#core/db/table_store.ts'

/** Counts the stored media and comments of an entry. Some may come from another device, so the page can't count them. */
export function countMediasAndComments(
  db: TableStore,
  id: string,
): Pick<DiaryPieceData, 'imageCount' | 'thoughtCount'> {
  const counts = db.get<Pick<DiaryPieceData, 'imageCount' | 'thoughtCount'>>(
    `SELECT (SELECT count(*) FROM diary_media WHERE diary = ? AND deleted = 0) AS imageCount,
       (SELECT count(*) FROM vomo_diary_comment WHERE diary = ? AND deleted = 0) AS thoughtCount`,
    id,
    id,
  )
  return counts ?? { imageCount: 0, thoughtCount: 0 }
}
