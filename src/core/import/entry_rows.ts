import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { mediaTypes } from '#common/records/media/media_type.ts'
import type { DiaryCommentCompanion } from '#common/tables/diary_comment.ts'
import type { DiaryMediaTableData } from '#common/tables/diary_media_table.ts'
import type { DiaryPieceData } from '#common/tables/diary_piece.ts'
import type { DiaryPieceTagRelCompanion } from '#common/tables/diary_piece_tag_rel.ts'
import { now } from '#common/time/clock.ts'
import { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import type { MediaOwner } from '#core/db/media/unique_path.ts'
import { type Change, textChecksum } from './imported_changes.ts'
import type { ImportedComment, ImportedEntry } from './imported_entry.ts'
import { importedId } from './imported_id.ts'
import type { KeptMedia } from './media_importer.ts'

/** An entry whose media lie in the image folder by now. */
export interface ReadyEntry {
  readonly entry: ImportedEntry
  readonly tagIds: readonly string[]
  /** The media of the entry, and of its comments by their ids. */
  readonly medias: readonly KeptMedia[]
  readonly mediasOfComments: ReadonlyMap<string, readonly KeptMedia[]>
}

export function entryRow(entry: ImportedEntry, id: string, updateTime: Millis): Partial<DiaryPieceData> {
  const { event, time, createTime = now(), wordCount, imageCount = 0 } = entry
  const { mood = '', weather = '', location = '', extra } = entry
  return {
    id,
    event,
    thought: '',
    image: '',
    date: DayMs.ofInstant(time),
    time,
    mood,
    weather,
    location,
    extra,
    blur: false,
    deleted: false,
    createTime,
    updateTime: entry.updateTime ?? updateTime,
    wordCount,
    imageCount,
    thoughtCount: entry.comments?.length ?? 0,
  }
}

/** Their paths may be taken. */
export function mediaRows(
  { diary, comment }: MediaOwner,
  medias: readonly KeptMedia[],
  createTime: Millis,
  updateTime: Millis,
): (Partial<DiaryMediaTableData> & { path: string })[] {
  const films = medias.filter(({ media }) => media.filmOf !== undefined)
  const photos = films.length > 0 ? medias.filter((one) => !films.includes(one)) : medias
  return photos.map(({ media: { name, title = name, position, mediaType, extraInfo }, path, size }) => ({
    path,
    name: title,
    size,
    position,
    mediaType: mediaTypes.indexOf(mediaType),
    extra: extraInfo ? DiaryMediaExtra.toJsonText(extraInfo) : '',
    diary,
    comment,
    createTime,
    updateTime,
    thumbnailPath: films.find(({ media }) => media.filmOf === name)?.path,
  }))
}

export function commentRow(
  { id, comment, time }: ImportedComment,
  diary: string,
  mediaCount: number,
  updateTime: Millis,
): DiaryCommentCompanion {
  return { id, comment, diary, mediaCount, createTime: time, updateTime }
}

export function tagRow(
  pieceId: string,
  { time }: ImportedEntry,
  tagId: string,
  position: number,
): DiaryPieceTagRelCompanion {
  const id = importedId(time, `diary_${pieceId}_tag_${tagId}`)
  // An entry shows its tags in the order in which it got them.
  return { id, pieceId, tagId, createTime: (now() + position) as Millis }
}

export const changedAt = ({ changeTime, updateTime }: ImportedEntry): number => changeTime ?? updateTime ?? 0

/** Other ids are made of the words, or found by them in an export of our own, which says them less exactly. */
export const canChange = ({ createTime, hasOwnId }: ImportedEntry): boolean =>
  createTime !== undefined && !hasOwnId

/** What is to be known of an entry whose words are from now on those of the other diary. */
export const changeOf = (entry: ImportedEntry, id: string): Change[] =>
  canChange(entry) ? [[id, changedAt(entry), textChecksum(entry.event)]] : []
