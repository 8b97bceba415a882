import { group } from '#common/collections/group.ts'
import { Logger } from '#common/logging/logger.ts'
import { CommentPieceDataMapper } from '#common/records/comments/comment_mapper.ts'
import { DiaryMapper, DiaryPieceDataMapper } from '#common/records/entries/diary_mapper.ts'
import type { AlbumMedias } from '#common/records/media/album_medias.ts'
import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import type { DayRange } from '#common/time/day_bounds.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { isWithin } from '#core/db/entries/entry_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { readMedias } from './read_medias.ts'

const logger = new Logger('AppDb')

export function diaryAlbum(db: TableStore, { startDate, endDate }: DayRange): AlbumMedias {
  const [isWanted, ...days] = isWithin({ startDate, endDate: endDate || TimeHelper.getUtcDate() })
  const rows = db.rows(diaryPiece, `WHERE deleted = 0 AND ${isWanted}`, ...days)
  const mediasOf = group(readMedias(db, 'diary', rows), ({ diary }) => diary)
  const diaries = rows.filter(({ id }) => mediasOf.has(id)).map(DiaryPieceDataMapper.toModel)
  const shownAt = new Map(diaries.map((diary) => [diary.id, DiaryMapper.datetime(diary)]))
  // Entries of one moment keep their media together, too: sorted are the entries, not the media.
  diaries.sort((a, b) => (shownAt.get(b.id) ?? 0) - (shownAt.get(a.id) ?? 0))
  const medias = diaries.flatMap(({ id }) => mediasOf.get(id) ?? [])
  logger.severe(`getDiaryMedias ${medias.length}`)
  return { medias, diaries, comments: [] }
}

export function commentAlbum(db: TableStore): AlbumMedias {
  const rows = db.rows(diaryComment, 'WHERE deleted = 0 ORDER BY create_time DESC')
  const mediasOf = group(readMedias(db, 'comment', rows), ({ comment }) => comment)
  const comments = rows.filter(({ id }) => mediasOf.has(id)).map(CommentPieceDataMapper.toModel)
  const medias = comments.flatMap(({ id }) => mediasOf.get(id) ?? [])
  logger.severe(`getCommentMedias ${medias.length}`)
  return { medias, diaries: [], comments }
}
