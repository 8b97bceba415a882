import { wordCountOf } from '#common/body/word_count_and_searchable_text.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { mediaKeyOf } from '#common/records/media/find_media.ts'
import type { DiaryTagRel } from '#common/records/tags/diary_tag_rel.ts'
import type { Instant } from '#common/time/instant.ts'
import { type Editing, mediaRemovedFromText } from './editing.ts'

/**
 * Returns the entry as it must be saved next, or undefined if there is nothing to save: it is already stored, or it is new and
 * still empty.
 */
export function entryToSave(editing: Editing, time: Instant): Diary | undefined {
  const { diary, stored, uncopiedKeys } = editing
  // The entry was opened but not changed, so nothing is saved. A save would replace word counts and media positions that
  // another app version has stored.
  if (diary === stored) return undefined
  const removed = mediaRemovedFromText(editing)
  const savedMedias = diary.medias.filter(
    (media) => !uncopiedKeys.includes(mediaKeyOf(media)) && !removed.has(media),
  )
  const isEmpty = diary.event === '' && savedMedias.length === 0
  if (isEmpty && !stored) return undefined
  const next: Diary = {
    ...diary,
    wordCount: wordCountOf(diary.event),
    imageCount: savedMedias.length,
    medias: savedMedias.map((media, position) => ({ ...media, diary: diary.id, position })),
    rels: relsToStore(editing, time),
  }
  return stored && isDeepEqual(next, stored) ? undefined : next
}

/**
 * Returns the entry's links to its tags. Tags are shown in the order in which their links were created, so a new order needs
 * new creation times.
 */
function relsToStore({ diary, stored }: Editing, time: Instant): readonly DiaryTagRel[] {
  const tagIds = (rels: readonly DiaryTagRel[] = []) => rels.map(({ tagId }) => tagId)
  if (isDeepEqual(tagIds(diary.rels), tagIds(stored?.rels))) return stored?.rels ?? []
  return diary.rels.map((rel, position) => ({ ...rel, createTime: (time + position) as Instant }))
}
