import { changeByWords } from '#common/body/change_by_words.ts'
import { EditorBody } from '#common/body/editor_body.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { mediaKeyOf, sameMedia } from '#common/records/media/find_media.ts'
import type { Editing } from './editing.ts'

/**
 * What the last save would have been answered, when the core ended under it, by what the diary has now; nothing when the
 * save was not carried out. Another window may have written on in the entry since then.
 */
export function findAnswer({ stored, unanswered: sent }: Editing, found: Diary | null): Diary | undefined {
  if (!sent || !found) return undefined
  // Nobody else knows a new entry.
  if (stored && !hasWordsOf(sent, stored, found)) return undefined
  const isOf = (media: Diary['medias'][number]) => (own: typeof media) =>
    sameMedia(own, media) || mediaKeyOf(own) === media.path
  const own = sent.medias.map((media) => found.medias.find(isOf(media)) ?? media)
  return { ...found, medias: [...own, ...found.medias.filter((media) => !own.includes(media))] }
}

/** All else that a save changes can be said again. Words would then stand there twice. */
function hasWordsOf(sent: Diary, stored: Diary, found: Diary): boolean {
  if (sent.event === stored.event || found.updateTime === stored.updateTime) return false
  const since = changeByWords(EditorBody.open(sent.event), EditorBody.open(found.event))
  return since.ops.every((op) => op.delete === undefined)
}
