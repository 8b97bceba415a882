import { mergeBodies } from '#common/body/concurrent_edits/merge_bodies.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { isSameMedia } from '#common/records/media/find_media.ts'

/** Returns the object `now`, but with the value of `after` for each field that differs between `before` and `after`. */
export function applyChangedValues<Value extends object>(now: Value, before: Value, after: Value): Value {
  const keys = Object.keys(after) as (keyof Value)[]
  const changes = keys.filter((key) => !isDeepEqual(before[key], after[key]))
  return { ...now, ...Object.fromEntries(changes.map((key) => [key, after[key]])) }
}

/**
 * Merges the entry that a save returned into the entry in the editor. What the user has changed since the save began is kept.
 * Values that the core has set are added, and so are changes from other devices.
 */
export function mergeSaveResult(diary: Diary, sent: Diary, result: Diary): Diary {
  const saved = (media: DiaryMedia) => {
    const at = sent.medias.findIndex((other) => isSameMedia(other, media))
    const [before, after] = [sent.medias[at], result.medias[at]]
    return before && after ? applyChangedValues(media, before, after) : media
  }
  const hasTag = ({ rels }: Diary, tagId: string) => rels.some((rel) => rel.tagId === tagId)
  const rels = diary.rels
    // Removes tags that the save sent but didn't return. They were deleted meanwhile, or removed from the entry in another
    // window or on another device.
    .filter(({ tagId }) => hasTag(result, tagId) || !hasTag(sent, tagId))
    .map((rel) => result.rels.find(({ tagId }) => tagId === rel.tagId) ?? rel)
  const newRels = result.rels.filter(({ tagId }) => !hasTag(sent, tagId) && !hasTag(diary, tagId))
  const newMedias = result.medias
    .slice(sent.medias.length)
    .filter((media) => !diary.medias.some((known) => isSameMedia(known, media)))
  return {
    ...applyChangedValues(diary, sent, result),
    event: mergeBodies(sent.event, diary.event, result.event),
    medias: [...diary.medias.map(saved), ...newMedias],
    rels: [...rels, ...newRels],
  }
}
