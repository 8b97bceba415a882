import { group } from '../../common/collections/group.ts'
import { CommentPieceDataMapper } from '../../common/records/comment_mapper.ts'
import type { Diary } from '../../common/records/diary.ts'
import { DiaryPieceDataMapper, DiaryPieceTagRelDataMapper } from '../../common/records/diary_mapper.ts'
import type { DiaryMedia } from '../../common/records/diary_media.ts'
import { diaryComment } from '../../common/tables/diary_comment.ts'
import { diaryMediaTable } from '../../common/tables/diary_media_table.ts'
import { diaryPiece } from '../../common/tables/diary_piece.ts'
import { diaryPieceTagRel } from '../../common/tables/diary_piece_tag_rel.ts'
import type { SqlValue } from './connection.ts'
import { readableMedias } from './readable_medias.ts'
import type { TableStore } from './table_store.ts'

/**
 * Reads the entries that `rest` selects, with their media, comments and tag links. Each kind is one flat read: a join
 * would repeat an entry's text for every combination of what belongs to it.
 */
export function queryDiaries(db: TableStore, rest: string, ...values: SqlValue[]): Diary[] {
  const rows = db.rows(diaryPiece, rest, ...values)
  const ids = JSON.stringify(rows.map(({ id }) => id))
  const mediasOf = group(readMedias(db, 'diary', ids), ({ diary }) => diary)
  const comments = db.rows(
    diaryComment,
    'WHERE deleted = 0 AND diary IN (SELECT value FROM json_each(?)) ORDER BY create_time',
    ids,
  )
  const commentIds = JSON.stringify(comments.map(({ id }) => id))
  const mediasOfComment = group(readMedias(db, 'comment', commentIds), ({ comment }) => comment)
  const commentsOf = group(
    comments.map((row) => CommentPieceDataMapper.toMediaModel(row, mediasOfComment.get(row.id))),
    ({ diary }) => diary,
  )
  const relsOf = group(
    db
      .rows(
        diaryPieceTagRel,
        `WHERE diary_deleted = 0 AND tag_deleted = 0 AND piece_id IN (SELECT value FROM json_each(?))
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

function readMedias(db: TableStore, owner: 'diary' | 'comment', ids: string): DiaryMedia[] {
  return readableMedias(
    db.rows(
      diaryMediaTable,
      `WHERE deleted = 0 AND ${owner} IN (SELECT value FROM json_each(?)) ORDER BY position`,
      ids,
    ),
  )
}
