/*
 * Checks that devices agree after merging tags and links that exist twice. The first test gives
 * three devices equally named tags under different ids and expects one tree everywhere. The second
 * lets two devices clean up the same doubled link separately, then expects one surviving link on
 * both.
 */
import { expect, test } from 'vitest'
import { now } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { mergeAllDevices, rowOf, testDiary } from '#core/db/test_diary.ts'

test('merges tags that several devices created with the same name', async () => {
  const devices = await Promise.all(
    ['a', 'b', 'c'].map(async (name) => {
      const work = rowOf.tag(name, { tag: 'Work' })
      // The three `Daily` tags become siblings only after their `Work` parents are one, so parents
      // have to be merged first. The child named after the device has no twin and must survive
      // under the kept parent.
      const children = ['Daily', name].map((tag) => rowOf.tag(`${name}/${tag}`, { tag, parentTagId: name }))
      const db = await testDiary({
        diaries: [rowOf.diary('all'), rowOf.diary(name)],
        tags: [work, ...children],
      })
      db.diaryTagRelDao.addTagsToDiaries(['all', name], [`${name}/Daily`])
      return db
    }),
  )
  await mergeAllDevices(devices)
  for (const db of devices) {
    const tags = db.diaryTagDao
      .getUnDeletedTags()
      .map(({ tag, parentTagId }) => `${parentTagId ?? ''}/${tag}`)
    expect(tags.toSorted()).toEqual(['/Work', 'a/Daily', 'a/a', 'a/b', 'a/c'])
    const tagged = db.diaryPieceDao
      .getDiaries()
      .map(({ id, rels }) => [id, ...rels.map(({ tagId }) => tagId)])
    expect(tagged.toSorted()).toEqual(['a', 'all', 'b', 'c'].map((id) => [id, 'a/Daily']))
  }
})

test('keeps a tag when two devices remove its duplicate in different ways', async () => {
  // Link `b` is one millisecond older, but `a` has the lower id, so "oldest" and "lowest id" would
  // pick different links. If the devices disagreed, each would remove the other's choice and the
  // entry would lose its tag.
  const twice = {
    diaries: [rowOf.diary('lake')],
    tags: [rowOf.tag('walks')],
    rels: ['b', 'a'].map((id, index) =>
      rowOf.rel('lake#walks', { id, createTime: (1_700_000_000_000 + index) as Instant }),
    ),
  }
  const devices = [await testDiary(twice), await testDiary(twice)] as const
  const [phone, tablet] = devices
  phone.diaryTagRelDao.deleteRepeatDiaryTagRel()
  await tablet.merge(
    await testDiary({ ...twice, diaries: [rowOf.diary('lake', { star: 1, updateTime: now() })] }),
  )
  await mergeAllDevices(devices)
  for (const db of devices) {
    expect(
      db.all('SELECT id FROM vomo_diary_piece_tag_rel WHERE tag_deleted = 0 AND diary_deleted = 0'),
    ).toEqual([{ id: 'a' }])
  }
})
