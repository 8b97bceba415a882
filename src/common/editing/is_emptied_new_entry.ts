import type { Diary } from '#common/records/entries/diary.ts'
import { type Editing, mediaRemovedFromText } from './editing.ts'

/** Whether an entry that was new when the editor opened contains nothing that the user has added. */
export function isEmptiedNewEntry(editing: Editing, diary: Diary = editing.diary): boolean {
  const { wasNew, opened } = editing
  const removed = mediaRemovedFromText(editing)
  const isWritten = diary.event !== '' || diary.medias.some((media) => !removed.has(media))
  const isChosen =
    diary.mood !== '' ||
    diary.weather !== '' ||
    diary.star > 0 ||
    !['', opened.location].includes(diary.location) ||
    diary.rels.some(({ tagId }) => tagId !== opened.initEditTagId)
  return wasNew && !isWritten && !isChosen && diary.comments.length === 0
}
