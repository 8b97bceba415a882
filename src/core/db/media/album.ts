import { searchableTextOf } from '#common/body/word_count_and_searchable_text.ts'
import { DiaryMapper } from '#common/records/entries/diary_mapper.ts'
import type { AlbumEntry, AlbumMedia } from '#common/records/media/album_entry.ts'
import { mediaTypes } from '#common/records/media/media_type.ts'
import type { diaryComment } from '#common/tables/comment_table.ts'
import type { diaryPiece } from '#common/tables/entry_table.ts'
import type { Row } from '#common/tables/table.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { inJsonArray } from '#core/db/entries/entry_conditions.ts'
import type { TableStore } from '#core/db/table_store.ts'

/** Maximum number of characters that the album gets of an entry's text. It shows two lines at most. */
const maxLength = 160

export function diaryAlbum(db: TableStore, before: CalendarDay | null, atLeast: number): AlbumEntry[] {
  const last = Math.min(TimeHelper.getUtcDate(), before === null ? Number.MAX_SAFE_INTEGER : before - 1)
  const hasMedia = `deleted = 0 AND date <= ? AND 
    EXISTS (SELECT 1 FROM diary_media WHERE diary = vomo_diary_piece.id AND diary_media.deleted = 0)`
  // Reads the entries of whole days, so that the next call can start with the day before.
  const rows = db.all<Pick<Row<typeof diaryPiece>, 'id' | 'date' | 'time' | 'event'>>(
    `SELECT id, date, time, CAST(event AS TEXT) AS event FROM vomo_diary_piece
    WHERE ${hasMedia} AND date >= (
      SELECT min(date) FROM (SELECT date FROM vomo_diary_piece WHERE ${hasMedia} ORDER BY date DESC LIMIT ?))`,
    last,
    last,
    atLeast,
  )
  const owners = rows.map((row) => ({ row, shownAt: DiaryMapper.datetime(row) }))
  // Sort the entries, not their media. Otherwise the media of two entries with the same time would be mixed.
  owners.sort((a, b) => b.shownAt - a.shownAt)
  const mediasOf = readAlbumMedias(db, 'diary', rows)
  return owners.map(({ row: { id, date, event }, shownAt }) => ({
    diaryId: id,
    day: date,
    time: shownAt,
    words: firstWords(searchableTextOf(event)),
    medias: mediasOf.get(id) ?? [],
  }))
}

export function commentAlbum(db: TableStore): AlbumEntry[] {
  const rows = db.all<
    Pick<Row<typeof diaryComment>, 'id' | 'diary' | 'comment'> & { readonly time: AlbumEntry['time'] }
  >(
    // A comment isn't deleted with its entry if another device has changed the comment later. Such comments are left out.
    `SELECT id, diary, CAST(comment AS TEXT) AS comment, create_time AS time FROM vomo_diary_comment
    WHERE deleted = 0 AND id IN (SELECT comment FROM diary_media WHERE deleted = 0)
      AND diary NOT IN (SELECT id FROM vomo_diary_piece WHERE deleted = 1)
    ORDER BY create_time DESC, id`,
  )
  const mediasOf = readAlbumMedias(db, 'comment', rows)
  return rows.map(({ id, diary, comment, time }) => ({
    diaryId: diary,
    // Comments are grouped by the day in UTC, so that the album looks the same on all devices of the user.
    day: new Date(time).setUTCHours(0, 0, 0, 0) as CalendarDay,
    time,
    words: firstWords(comment),
    medias: mediasOf.get(id) ?? [],
  }))
}

type AlbumRow = Omit<AlbumMedia, 'mediaType'> & { readonly owner: string; readonly mediaType: number }

/** Reads only those columns of media rows that the album needs, because a diary may have 50,000 photos. */
function readAlbumMedias(
  db: TableStore,
  owner: 'diary' | 'comment',
  owners: readonly { readonly id: string }[],
): ReadonlyMap<string, readonly AlbumMedia[]> {
  const side = (name: string) =>
    `CASE WHEN json_valid(extra) THEN CAST(extra ->> '${name}' AS REAL) ELSE 0 END AS ${name}`
  const rows = db.all<AlbumRow>(
    `SELECT ${owner} AS owner, path, name, media_type AS mediaType, thumbnail_path AS thumbnailPath, duration,
      ${side('width')}, ${side('height')}
    FROM diary_media WHERE deleted = 0 AND ${owner} ${inJsonArray} ORDER BY position, path`,
    JSON.stringify(owners.map(({ id }) => id)),
  )
  const mediasOf = new Map<string, AlbumMedia[]>()
  for (const { owner, path, name, mediaType: number, thumbnailPath, duration, width, height } of rows) {
    const mediaType = mediaTypes[number]
    // Skip a media type that only newer app versions know.
    if (!mediaType) continue
    const media = { path, name, mediaType, thumbnailPath, duration, width, height }
    const known = mediasOf.get(owner)
    if (known) known.push(media)
    else mediasOf.set(owner, [media])
  }
  return mediasOf
}

const firstWords = (text: string) =>
  text
    .slice(0, 2 * maxLength)
    .replace(/\s+/g, ' ')
    .trim()
    .slice(0, maxLength)
