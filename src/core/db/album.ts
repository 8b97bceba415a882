/*
 * Collects the photos and other media of entries or of comments for an album, newest owner first.
 * Both functions read the media first and group them by owner, then load the owners, drop those
 * without media, and join the media lists in the order of the owners. Within one owner the media
 * keep their stored position.
 */
import { group } from '../../common/collections/group.ts'
import { Logger } from '../../common/logging/logger.ts'
import type { AlbumMedias } from '../../common/records/album_medias.ts'
import { CommentPieceDataMapper } from '../../common/records/comment_mapper.ts'
import { DiaryMapper, DiaryPieceDataMapper } from '../../common/records/diary_mapper.ts'
import type { DiaryMedia } from '../../common/records/diary_media.ts'
import { diaryComment } from '../../common/tables/diary_comment.ts'
import { diaryMediaTable } from '../../common/tables/diary_media_table.ts'
import { diaryPiece } from '../../common/tables/diary_piece.ts'
import { TimeHelper } from '../../common/time/time_helper.ts'
import type { DayRange } from './diary_piece_dao_api.ts'
import { readableMedias } from './readable_medias.ts'
import type { TableStore } from './table_store.ts'

const logger = new Logger('AppDb')

/**
 * Both ends of the range are included. An `endDate` of 0 means today, so entries with a later date
 * are left out unless the caller names an end.
 */
export function diaryAlbum(db: TableStore, { startDate = 0, endDate = 0 }: DayRange = {}): AlbumMedias {
  const isWanted = 'deleted = 0 AND date BETWEEN ? AND ?'
  const days = [startDate, endDate || TimeHelper.getUtcDate()]
  const mediasOf = group(
    readMedias(db, `diary IN (SELECT id FROM vomo_diary_piece WHERE ${isWanted})`, ...days),
    ({ diary }) => diary,
  )
  const diaries = db
    .rows(diaryPiece, `WHERE ${isWanted}`, ...days)
    .filter(({ id }) => mediasOf.has(id))
    .map((row) => DiaryPieceDataMapper.toModel(row))
  // The times are computed once per entry, because the sort compares each entry several times.
  const shownAt = new Map(diaries.map((diary) => [diary.id, DiaryMapper.datetime(diary)]))
  // Entries of one moment keep their media together, too: sorted are the entries, not the media.
  diaries.sort((a, b) => (shownAt.get(b.id) ?? 0) - (shownAt.get(a.id) ?? 0))
  return album('getDiaryMedias', {
    diaries,
    comments: [],
    medias: diaries.flatMap(({ id }) => mediasOf.get(id) ?? []),
  })
}

export function commentAlbum(db: TableStore): AlbumMedias {
  const mediasOf = group(
    readMedias(db, 'comment IN (SELECT id FROM vomo_diary_comment WHERE deleted = 0)'),
    ({ comment }) => comment,
  )
  // Only the comment's own `deleted` flag counts here; the entry it belongs to isn't looked at.
  const comments = db
    .rows(diaryComment, 'WHERE deleted = 0 ORDER BY create_time DESC')
    .filter(({ id }) => mediasOf.has(id))
    .map((row) => CommentPieceDataMapper.toModel(row))
  return album('getCommentMedias', {
    diaries: [],
    comments,
    medias: comments.flatMap(({ id }) => mediasOf.get(id) ?? []),
  })
}

/**
 * `isWanted` becomes part of the SQL text, so it must be a fixed condition. Values belong in
 * `days`, which fill its question marks in order.
 */
function readMedias(db: TableStore, isWanted: string, ...days: number[]): DiaryMedia[] {
  return readableMedias(
    db.rows(diaryMediaTable, `WHERE deleted = 0 AND ${isWanted} ORDER BY position`, ...days),
  )
}

function album(call: string, medias: AlbumMedias): AlbumMedias {
  logger.severe(`${call} ${medias.medias.length}`)
  return medias
}
