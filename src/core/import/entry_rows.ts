import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { mediaTypes } from '#common/records/media/media_type.ts'
import type { DiaryCommentCompanion } from '#common/tables/comment_table.ts'
import type { DiaryPieceData } from '#common/tables/entry_table.ts'
import type { DiaryPieceTagRelCompanion } from '#common/tables/entry_tag_link_table.ts'
import type { DiaryMediaTableData } from '#common/tables/media_table.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import type { MediaOwner } from '#core/db/media/unique_media_path.ts'
import { deterministicId } from './deterministic_id.ts'
import { type ImportedChange, textChecksum } from './imported_changes.ts'
import type { ImportedComment, ImportedEntry } from './imported_entry.ts'
import type { CopiedMedia } from './media_importer.ts'

/** An entry whose media files have been copied into the image folder. */
export interface PreparedEntry {
  readonly entry: ImportedEntry
  readonly tagIds: readonly string[]
  /** Media of the entry itself. The media of its comments are in `mediasOfComments`, by comment id. */
  readonly medias: readonly CopiedMedia[]
  readonly mediasOfComments: ReadonlyMap<string, readonly CopiedMedia[]>
}

export function entryRow(entry: ImportedEntry, id: string, updateTime: Instant): Partial<DiaryPieceData> {
  const { event, time, createTime = now(), wordCount, imageCount = 0 } = entry
  const { mood = '', weather = '', location = '', extra } = entry
  return {
    id,
    event,
    thought: '',
    image: '',
    date: CalendarDay.ofInstant(time),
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

/** Returns the database rows for media files. Other rows may already have the same paths. */
export function mediaRows(
  { diary, comment }: MediaOwner,
  medias: readonly CopiedMedia[],
  createTime: Instant,
  updateTime: Instant,
): (Partial<DiaryMediaTableData> & { path: string })[] {
  const videos = medias.filter(({ media }) => media.videoOf !== undefined)
  const photos = videos.length > 0 ? medias.filter((one) => !videos.includes(one)) : medias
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
    thumbnailPath: videos.find(({ media }) => media.videoOf === name)?.path,
  }))
}

export function commentRow(
  { id, comment, time }: ImportedComment,
  diary: string,
  mediaCount: number,
  updateTime: Instant,
): DiaryCommentCompanion {
  return { id, comment, diary, mediaCount, createTime: time, updateTime }
}

export function tagRelationRow(
  pieceId: string,
  { time }: ImportedEntry,
  tagId: string,
  position: number,
): DiaryPieceTagRelCompanion {
  const id = deterministicId(time, `diary_${pieceId}_tag_${tagId}`)
  // Each tag gets a later creation time than the previous one, because an entry shows its tags in the order of these times.
  return { id, pieceId, tagId, createTime: (now() + position) as Instant }
}

export const sourceChangeTime = ({ changeTime, updateTime }: ImportedEntry): number =>
  changeTime ?? updateTime ?? 0

/**
 * Whether a later import can replace the text of this entry. It can't if the id was made from the text, or if the entry comes
 * from an export of this app, which has the text in a less exact form.
 */
export const isTextReplaceable = ({ createTime, isIdFromText }: ImportedEntry): boolean =>
  createTime !== undefined && !isIdFromText

/** Returns what `ImportedChanges` must record when the text of an entry comes from another app. */
export const changeRecordsOf = (entry: ImportedEntry, id: string): ImportedChange[] =>
  isTextReplaceable(entry) ? [[id, sourceChangeTime(entry), textChecksum(entry.event)]] : []
