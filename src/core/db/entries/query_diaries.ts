import { groupBy } from '#common/collections/group_by.ts'
import { CommentPieceDataMapper } from '#common/records/comments/comment_mapper.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryPieceDataMapper, DiaryPieceTagRelDataMapper } from '#common/records/entries/diary_mapper.ts'
import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import type { SqlValue } from '#core/db/connection.ts'
import { readMedias } from '#core/db/media/read_medias.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { inJsonArray } from './entry_conditions.ts'

/**
 * Reads entries with their media, comments and tag links. `rest` is the SQL after SELECT … FROM table. Each table is read by
 * its own query: a join would repeat an entry's text for every combination of media, comments and tags.
 */
export function queryDiaries(db: TableStore, rest: string, ...values: SqlValue[]): Diary[] {
  const rows = db.rows(diaryPiece, rest, ...values)
  const ids = JSON.stringify(rows.map(({ id }) => id))
  const mediasOf = groupBy(readMedias(db, 'diary', rows), ({ diary }) => diary)
  const comments = db.rows(
    diaryComment,
    `WHERE deleted = 0 AND diary ${inJsonArray} ORDER BY create_time`,
    ids,
  )
  const mediasOfComment = groupBy(readMedias(db, 'comment', comments), ({ comment }) => comment)
  const commentsOf = groupBy(
    comments.map((row) => CommentPieceDataMapper.toModel(row, mediasOfComment.get(row.id))),
    ({ diary }) => diary,
  )
  const relsOf = groupBy(
    db
      .rows(
        diaryPieceTagRel,
        `WHERE diary_deleted = 0 AND tag_deleted = 0 AND piece_id ${inJsonArray}
         ORDER BY create_time`,
        ids,
      )
      .map(DiaryPieceTagRelDataMapper.toModel),
    ({ diaryId }) => diaryId,
  )
  return rows.map((row) => ({
    ...DiaryPieceDataMapper.toModel(row),
    medias: mediasOf.get(row.id) ?? [],
    comments: commentsOf.get(row.id) ?? [],
    rels: relsOf.get(row.id) ?? [],
  }))
}
