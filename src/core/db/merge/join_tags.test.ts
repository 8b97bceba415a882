import { expect, test } from 'vitest'
import { hearOfEachOther, rowOf, testDiary } from '#core/db/test_diary.ts'

test('tags that several devices have made under one name become one, with the entries of all', async () => {
  const devices = await Promise.all(
    ['a', 'b', 'c'].map(async (name) => {
      const work = rowOf.tag(name, { tag: 'Work' })
      const children = ['Daily', name].map((tag) => rowOf.tag(`${name}/${tag}`, { tag, parentTagId: name }))
      const db = await testDiary({
        diaries: [rowOf.diary('all'), rowOf.diary(name)],
        tags: [work, ...children],
      })
      db.diaryTagRelDao.addTagsToDiaries(['all', name], [`${name}/Daily`])
      return db
    }),
  )
  await hearOfEachOther(devices)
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
