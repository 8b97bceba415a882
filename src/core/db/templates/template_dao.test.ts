import { expect, test } from 'vitest'
import type { Instant } from '#common/time/instant.ts'
import { testDiary } from '#core/db/test_diary.ts'

test('sorts templates by position, and by age if the position is the same', async () => {
  const db = await testDiary()
  db.run('DELETE FROM vomo_diary_template')
  const { addTemplate, queryTemplate, updateTemplate, updateTemplatePositions } = db.diaryTemplateDao
  for (const [index, id] of ['a', 'b', 'c'].entries()) {
    const time = index as Instant
    addTemplate({
      id,
      title: id,
      template: '',
      position: id === 'c' ? -1 : 0,
      deleted: false,
      createTime: time,
      updateTime: time,
    })
  }
  expect(queryTemplate().map(({ id }) => id)).toEqual(['c', 'b', 'a'])

  const moved = queryTemplate().toReversed()
  updateTemplatePositions(moved.map((row, position) => ({ ...row, position, title: 'not written' })))
  expect(queryTemplate().map(({ id, title }) => id + title)).toEqual(['aa', 'bb', 'cc'])

  const [first] = queryTemplate()
  if (!first) throw new Error('There are three')
  updateTemplate({ ...first, deleted: true, updateTime: 90 as Instant })
  expect(queryTemplate()).toHaveLength(2)
  // The new update time is earlier than that of the deletion, as if this device's clock ran behind. But other devices accept
  // only a row with a later time.
  addTemplate({ ...first, title: ' again', updateTime: 50 as Instant })
  const [again] = queryTemplate()
  expect(again?.title).toBe(' again')
  expect(again?.updateTime).toBeGreaterThan(90)
})
