import type Delta from 'quill-delta'
import type { Op } from 'quill-delta'
import { EditorBody } from '#common/body/editor_body.ts'
import { wordDiff } from '#common/body/word_diff.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import { mediaKeyOf, sameMedia } from '#common/records/media/find_media.ts'
import type { Editing } from './editing.ts'

/**
 * What the last save would have been answered, when the core ended under it, by what the diary has now; nothing when the
 * save was not carried out. Another window may have written on in the entry since then.
 */
export function reconstructSaveResult(
  { stored, unanswered: sent }: Editing,
  found: Diary | null,
): Diary | undefined {
  if (!sent || !found) return undefined
  // Nobody else knows a new entry.
  if (stored && !hasWordsOf(sent, stored, found) && !isAllSo(sent, stored, found)) return undefined
  return asSaveResult(sent, found)
}

/** The entry as the diary has it now, as if that was the answer to a save. */
export function asSaveResult(sent: Diary, found: Diary): Diary {
  const isOf = (media: Diary['medias'][number]) => (own: typeof media) =>
    sameMedia(own, media) || mediaKeyOf(own) === media.path
  const own = sent.medias.map((media) => found.medias.find(isOf(media)) ?? media)
  return { ...found, medias: [...own, ...found.medias.filter((media) => !own.includes(media))] }
}

/**
 * Whether the save has written words that stand there now, or deleted some that are gone: who has typed the same ones anew
 * since would lose them if that was said again.
 */
function hasWordsOf(sent: Diary, stored: Diary, found: Diary): boolean {
  if (sent.event === stored.event || found.updateTime === stored.updateTime) return false
  const [before, own, now] = [stored, sent, found].map(({ event }) => EditorBody.open(event)) as [
    Delta,
    Delta,
    Delta,
  ]
  const isWord = ({ insert }: Op) => (typeof insert === 'string' ? /\S/.test(insert) : insert !== undefined)
  const isLess = (before: Delta, after: Delta) => wordDiff(before, after).ops.some((op) => op.delete)
  return (wordDiff(before, own).ops.some(isWord) || isLess(before, now)) && !isLess(own, now)
}

/**
 * Whether all that the save was to change is so now. A tag or a photo that it has brought would else pass for one from
 * elsewhere, and come back when somebody has taken it off since.
 */
function isAllSo(sent: Diary, stored: Diary, found: Diary): boolean {
  const [before, own, now] = [stored, sent, found].map(chosenIn) as [Chosen, Chosen, Chosen]
  const changed = (Object.keys(own) as (keyof Chosen)[]).filter((key) => !isDeepEqual(before[key], own[key]))
  return changed.length > 0 && changed.every((key) => isDeepEqual(own[key], now[key]))
}

type Chosen = ReturnType<typeof chosenIn>

/** Without what the core makes out by itself. */
const chosenIn = ({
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
  // A merge writes the same text down in another way.
  event: EditorBody.store(EditorBody.open(diary.event)),
  medias: medias.map(mediaKeyOf),
  tags: rels.map(({ tagId }) => tagId),
})
