import { EntryBody } from '#common/body/entry_body.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { mediaKeyOf, sameMedia } from '#common/records/media/find_media.ts'
import { isSame } from '#common/records/same.ts'
import type { DiaryTagRel } from '#common/records/tags/diary_tag_rel.ts'
import type { Millis } from '#common/time/millis.ts'
import type { Editing } from './editing.ts'

/** The entry as a save sends it, or nothing when the diary has it already, or when there is nothing in it yet. */
export function toStore(editing: Editing, time: Millis): Diary | undefined {
  const { diary, stored, waiting } = editing
  // Opened and not touched: whatever counts or places another version has written there stay.
  if (diary === stored) return undefined
  const inPlace = diary.medias.filter((media) => !waiting.includes(mediaKeyOf(media)))
  const isEmpty = diary.event === '' && inPlace.length === 0
  if (isEmpty && !stored) return undefined
  const next: Diary = {
    ...diary,
    wordCount: EntryBody.wordCount(diary.event),
    imageCount: inPlace.length,
    medias: mediasToStore(inPlace, editing, time),
    rels: relsToStore(editing, time),
  }
  return stored && isSame(next, stored) ? undefined : next
}

/** Other versions show media by the time at which they were written, so that follows their order. */
function mediasToStore(
  medias: readonly DiaryMedia[],
  { diary, stored }: Editing,
  time: Millis,
): readonly DiaryMedia[] {
  const before = stored?.medias ?? []
  const isInOrder = medias.length === before.length && medias.every((media, at) => isAt(before, at, media))
  return medias.map((media, position) => ({
    ...media,
    diary: diary.id,
    position,
    createTime: isInOrder
      ? (before[position]?.createTime ?? media.createTime)
      : ((time + position) as Millis),
  }))
}

const isAt = (medias: readonly DiaryMedia[], at: number, media: DiaryMedia) => {
  const other = medias[at]
  return other !== undefined && sameMedia(other, media)
}

/** Tags are shown in the order in which they were given. */
function relsToStore({ diary, stored }: Editing, time: Millis): readonly DiaryTagRel[] {
  const tagIds = (rels: readonly DiaryTagRel[] = []) => rels.map(({ tagId }) => tagId)
  if (isSame(tagIds(diary.rels), tagIds(stored?.rels))) return stored?.rels ?? []
  return diary.rels.map((rel, position) => ({ ...rel, createTime: (time + position) as Millis }))
}
