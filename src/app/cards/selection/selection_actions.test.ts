import { expect, test } from 'vitest'
import { toast } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { drawerTagListProvider } from '#app/state/tags/ordered_tags.ts'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { S } from '#common/texts/s.ts'
import { AppDb } from '#core/db/app_db.ts'
import { rowOf } from '#core/db/test_diary.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { removeFromCurrentTag } from './selection_actions.ts'

test('an entry that is listed because of a child tag is removed from the list, too', async () => {
  const { container, locator } = await startInProcessCore()
  const db = locator.get(AppDb)
  db.add({
    diaries: ['a', 'b', 'c'].map((id) => rowOf.diary(id)),
    tags: [rowOf.tag('work'), rowOf.tag('plans', { parentTagId: 'work' }), rowOf.tag('rain')],
    rels: ['a#work', 'b#plans', 'b#rain', 'c#plans'].map((id) => rowOf.rel(id)),
  })
  await container.notifier(tagListProvider).refresh()
  const listed = (id: string) => db.diaryPieceDao.getOutlines({ of: 'tag', id }).map((diary) => diary.id)
  const tag = container.notifier(drawerTagListProvider).findTagById('work')
  Object.assign(NavigationHelper, { showWarn: async () => true })

  await removeFromCurrentTag.run({ ids: ['a', 'b'], tag, ref: container })
  expect(toast.value.text).toBe(S.removeSuccess)
  expect(listed('work')).toEqual(['c'])
  expect(listed('rain')).toEqual(['b'])
})
