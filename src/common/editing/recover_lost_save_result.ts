import type Delta from 'quill-delta'
import type { Op } from 'quill-delta'
import { EditorBodyCodec } from '#common/body/editor_body_codec.ts'
import { wordDiff } from '#common/body/word_diff.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { isSameMedia, mediaKeyOf } from '#common/records/media/find_media.ts'
import type { Editing } from './editing.ts'

/**
 * Works out what an interrupted save would have returned, from the entry that the database contains now. Returns undefined if
 * the core didn't carry out the save. Another window may have changed the entry since.
 */
export function recoverLostSaveResult(
  { stored, unconfirmedSave: sent }: Editing,
  found: Diary | null,
): Diary | undefined {
  if (!sent || !found) return undefined
  // No other window or device knows a new entry. If the database contains it, the interrupted save has created it.
  if (stored && !containsTextChanges(sent, stored, found) && !containsAllChanges(sent, stored, found))
    return undefined
  return toSaveResult(sent, found)
}

/**
 * Returns an entry from the database in the form in which a save returns it: first the media that the save sent, in the same
 * order, and then all others.
 */
export function toSaveResult(sent: Diary, found: Diary): Diary {
  const isOf = (media: Diary['medias'][number]) => (own: typeof media) =>
    isSameMedia(own, media) || mediaKeyOf(own) === media.path
  const own = sent.medias.map((media) => found.medias.find(isOf(media)) ?? media)
  return { ...found, medias: [...own, ...found.medias.filter((media) => !own.includes(media))] }
}

/**
 * Whether the database contains the text changes of an interrupted save. If so, the text must not be saved again, because that
 * would delete words that the user has typed again since.
 */
function containsTextChanges(sent: Diary, stored: Diary, found: Diary): boolean {
  if (sent.event === stored.event || found.updateTime === stored.updateTime) return false
  const [before, own, now] = [stored, sent, found].map(({ event }) => EditorBodyCodec.decode(event)) as [
    Delta,
    Delta,
    Delta,
  ]
  const isVisible = ({ insert }: Op) =>
    typeof insert === 'string' ? /\S/.test(insert) : insert !== undefined
  const hasDeletions = (before: Delta, after: Delta) => wordDiff(before, after).ops.some((op) => op.delete)
  return (wordDiff(before, own).ops.some(isVisible) || hasDeletions(before, now)) && !hasDeletions(own, now)
}

/**
 * Whether the database contains all changes of an interrupted save. Without this check, a tag or photo that the save has added
 * would count as added by another device, and would come back after the user has removed it.
 */
function containsAllChanges(sent: Diary, stored: Diary, found: Diary): boolean {
  const [before, own, now] = [stored, sent, found].map(userValues) as [UserValues, UserValues, UserValues]
  const changed = (Object.keys(own) as (keyof UserValues)[]).filter(
    (key) => !isDeepEqual(before[key], own[key]),
  )
  return changed.length > 0 && changed.every((key) => isDeepEqual(own[key], now[key]))
}

type UserValues = ReturnType<typeof userValues>

/** Returns the values of an entry that the user sets, without those that the core computes. */
const userValues = ({
  updateTime,
  wordCount,
  imageCount,
  thoughtCount,
  comments,
  medias,
  rels,
  ...diary
}: Diary) => ({
  ...diary,
  // Brings the text into a uniform form, because a merge may have stored the same text in another form.
  event: EditorBodyCodec.encode(EditorBodyCodec.decode(diary.event)),
  medias: medias.map(mediaKeyOf),
  tags: rels.map(({ tagId }) => tagId),
})
