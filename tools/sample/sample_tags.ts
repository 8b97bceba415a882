/*
 * Makes the tag rows of a sample diary from the tags of `life` and, above a certain count, from
 * pairs of everyday words. One local function shapes both kinds, and parents are linked by ids
 * that `tagId` derives from names, so parent and child agree without looking each other up.
 */
import { IdHelper } from '#common/ids/id_helper.ts'
import type { DiaryTagCompanion } from '#common/tables/diary_tag.ts'
import type { Millis } from '#common/time/millis.ts'
import { tagWords } from './everyday.ts'
import { type TagName, tags, type Words } from './life.ts'
import { sampleDevice } from './sample_device.ts'

export const tagId = (name: string) => IdHelper.uniqueId(sampleDevice, 0, `tag_${name}`)

/**
 * Returns the rows of all tags: first those of `life`, then for large diaries hundreds more, for example "boats" with the child
 * "borrowed boats".
 */
export function sampleTags(
  count: number,
  textOf: (words: Words) => string,
  time: Millis,
): DiaryTagCompanion[] {
  const row = (name: string, words: Words, parent?: string): DiaryTagCompanion => ({
    id: tagId(name),
    tag: textOf(words),
    parentTagId: parent ? tagId(parent) : null,
    createTime: time,
    updateTime: time,
    color: 0,
  })
  const ownTags = (Object.keys(tags) as TagName[]).map((name) => {
    const [en, zh, parent] = tags[name] as readonly [...Words, parent?: string]
    return { ...row(name, [en, zh], parent), pinPosition: name === 'mum' ? 1 : 0 }
  })
  // A thing is followed directly by its children, so cutting the list short keeps the parent of
  // each child that remains.
  const others = tagWords.things.flatMap((thing) => [
    row(thing[0], thing),
    ...tagWords.kinds.map((kind) =>
      row(`${kind[0]} ${thing[0]}`, [`${kind[0]} ${thing[0]}`, kind[1] + thing[1]], thing[0]),
    ),
  ])
  // Aims at one tag for 20 entries, own tags included: 2000 entries allow 100 in all. `Math.max`
  // matters because a negative end would make `slice` count from the back and add tags to a small
  // diary.
  return [...ownTags, ...others.slice(0, Math.max(0, count / 20 - ownTags.length))]
}
