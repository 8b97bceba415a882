import { mergeBodies } from '#common/body/merge_bodies.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { sameMedia } from '#common/records/media/find_media.ts'

/** The value as it is now, with what has become different between two others. */
export function withChangesFrom<Value extends object>(now: Value, before: Value, after: Value): Value {
  const keys = Object.keys(after) as (keyof Value)[]
  const changes = keys.filter((key) => !isDeepEqual(before[key], after[key]))
  return { ...now, ...Object.fromEntries(changes.map((key) => [key, after[key]])) }
}

/**
 * An entry that was saved: it keeps what the person has done meanwhile, and takes what the save itself has made, and what
 * has come from elsewhere.
 */
export function mergeSaved(diary: Diary, sent: Diary, answer: Diary): Diary {
  const saved = (media: DiaryMedia) => {
    const at = sent.medias.findIndex((other) => sameMedia(other, media))
    const [before, after] = [sent.medias[at], answer.medias[at]]
    return before && after ? withChangesFrom(media, before, after) : media
  }
  const isIn = ({ rels }: Diary, tagId: string) => rels.some((rel) => rel.tagId === tagId)
  const rels = diary.rels
    // Sent, but not stored: its tag has been deleted, or taken off elsewhere.
    .filter(({ tagId }) => isIn(answer, tagId) || !isIn(sent, tagId))
    .map((rel) => answer.rels.find(({ tagId }) => tagId === rel.tagId) ?? rel)
  const newRels = answer.rels.filter(({ tagId }) => !isIn(sent, tagId) && !isIn(diary, tagId))
  const newMedias = answer.medias
    .slice(sent.medias.length)
    .filter((media) => !diary.medias.some((known) => sameMedia(known, media)))
  return {
    ...withChangesFrom(diary, sent, answer),
    event: mergeBodies(sent.event, diary.event, answer.event),
    medias: [...diary.medias.map(saved), ...newMedias],
    rels: [...rels, ...newRels],
  }
}
