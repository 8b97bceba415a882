/*
 * Counts words, media and comments afresh and writes the numbers where the stored ones differ.
 * Entries come first, then the media counts of comments, all in one transaction and with one
 * shared update time. Rows that are already right aren't written, so they keep their update time.
 */
import { wordCountOf } from '#common/body/word_count_and_searchable_text.ts'
import { diaryComment } from '#common/tables/comment_table.ts'
import { type DiaryPieceData, diaryPiece } from '#common/tables/entry_table.ts'
import { now } from '#common/time/clock.ts'
import type { TableStore } from '#core/db/table_store.ts'

type Counts = Pick<DiaryPieceData, 'wordCount' | 'imageCount' | 'thoughtCount'>

interface Counted extends Counts, Pick<DiaryPieceData, 'id' | 'event'> {
  readonly medias: number
  readonly comments: number
}

interface CountedComment {
  readonly id: string
  readonly medias: number
}

/** See `DiaryPieceDao.fixWordCountAndImageCount`. */
export function fixWordCountAndImageCount(db: TableStore): void {
  const updateTime = now()
  db.transaction(() => {
    const entries = db.all<Counted>(`
      SELECT id, CAST(event AS TEXT) AS event, word_count AS wordCount,
        image_count AS imageCount, thought_count AS thoughtCount,
        (SELECT count(*) FROM diary_media WHERE diary = entry.id AND deleted = 0) AS medias,
        (SELECT count(*) FROM vomo_diary_comment WHERE diary = entry.id AND deleted = 0) AS comments
      FROM vomo_diary_piece AS entry WHERE deleted = 0`)
    // `stored` keeps just the three stored counts, under the same names as in `Counts`, so the
    // comparison below can look them up by key.
    for (const { id, event, medias, comments, ...stored } of entries) {
      const counts: Counts = {
        wordCount: wordCountOf(event),
        imageCount: medias,
        thoughtCount: comments,
      }
      // One wrong number is enough to write all three. With a stored `imageCount` of 3 and 2 media
      // left, the entry gets 2 along with its other counts.
      const isRight = Object.entries(counts).every(([key, count]) => stored[key as keyof Counts] === count)
      if (!isRight) db.update(diaryPiece, { ...counts, updateTime }, 'id = ?', id)
    }

    // The outer query compares both numbers, so only comments with a wrong count reach the loop.
    const comments = db.all<CountedComment>(`
      SELECT * FROM (
        SELECT id, media_count,
          (SELECT count(*) FROM diary_media WHERE comment = remark.id AND deleted = 0) AS medias
        FROM vomo_diary_comment AS remark
        WHERE deleted = 0 AND diary IN (SELECT id FROM vomo_diary_piece WHERE deleted = 0))
      WHERE medias <> media_count`)
    for (const { id, medias } of comments) {
      db.update(diaryComment, { mediaCount: medias, updateTime }, 'id = ?', id)
    }
  })
}
