/*
 * Turns the tags of the written entries, and for large diaries combinations of shared words, into
 * database rows. Ids are calculated from a tag's name, so a child gets its parent's id without a
 * lookup, and any other code can refer to a tag through `sampleTagId` alone.
 */
import type { DiaryTagCompanion } from '#common/tables/tag_table.ts'
import type { Instant } from '#common/time/instant.ts'
import { tagNameParts } from './everyday_texts.ts'
import { sampleId } from './sample_id.ts'
import { type BilingualText, type SampleTagName, sampleTagNames } from './written_entries.ts'

/**
 * Takes the key or the English name, whichever language is shown, so ids don't depend on `textOf`.
 */
export const sampleTagId = (name: string) => sampleId(0, `tag_${name}`)

/**
 * Returns the database rows of all sample tags: first those of `writtenEntries`, then for large diaries hundreds more, for
 * example "boats" with the child "borrowed boats".
 */
export function sampleTagRows(
  count: number,
  textOf: (words: BilingualText) => string,
  time: Instant,
): DiaryTagCompanion[] {
  const row = (name: string, words: BilingualText, parent?: string): DiaryTagCompanion => ({
    id: sampleTagId(name),
    tag: textOf(words),
    parentTagId: parent ? sampleTagId(parent) : null,
    createTime: time,
    updateTime: time,
    color: 0,
  })
  const ownTags = (Object.keys(sampleTagNames) as SampleTagName[]).map((name) => {
    const [en, zh, parent] = sampleTagNames[name] as readonly [...BilingualText, parent?: string]
    return { ...row(name, [en, zh], parent), pinPosition: name === 'mum' ? 1 : 0 }
  })
  const others = tagNameParts.things.flatMap((thing) => [
    row(thing[0], thing),
    ...tagNameParts.kinds.map((kind) =>
      row(`${kind[0]} ${thing[0]}`, [`${kind[0]} ${thing[0]}`, kind[1] + thing[1]], thing[0]),
    ),
  ])
  // With 19 own tags, a count up to 380 adds none and 1000 adds up to 31. Each thing comes before
  // its combinations, so the cut can't leave a child without its parent.
  return [...ownTags, ...others.slice(0, Math.max(0, count / 20 - ownTags.length))]
}
