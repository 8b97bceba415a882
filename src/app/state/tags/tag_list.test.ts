/*
 * Tests the tag providers as a chain, from the editable list through the tree to the drawer order
 * and the pinned tags, on an in-process core with a real database. Changes go in through the list
 * notifier or straight into the database, and the checks mostly read the drawer order. Many checks
 * follow a change without waiting, because a change has to show before it is saved.
 */
import { expect, test, vi } from 'vitest'
import { toast } from '#app/layers/toast_helper.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { AppDb } from '#core/db/app_db.ts'
import { startInProcessCore } from '../../../../test/in_process_core.ts'
import { level1TagListProvider } from './first_level_tags_with_children.ts'
import { drawerTagListProvider, pinnedTagListProvider } from './ordered_tags.ts'
import { tagListProvider } from './tag_list.ts'

async function openTags(...names: string[]) {
  const { container, locator } = await startInProcessCore()
  const tagList = container.notifier(tagListProvider)
  // Not awaited, so a test that needs the tags in the database first has to wait for that itself.
  for (const name of names) tagList.addTag(name)
  const drawer = container.notifier(drawerTagListProvider)
  return {
    container,
    tagList,
    drawer,
    db: () => locator.get(AppDb),
    /** The tags in the order of the drawer, each with the name of its parent. */
    shown: () => container.read(drawerTagListProvider).map(({ parent, tag }) => `${parent ?? ''}/${tag}`),
    // The cast hides undefined, so a test may only ask for a name that exists at that moment.
    find: (name: string) => drawer.findTagByName(name) as Tag,
  }
}

test('shows a new tag before it is saved, and keeps it afterwards', async () => {
  const { container, tagList, shown, find } = await openTags()
  // One call makes both tags: the missing parent `Work`, and `Daily` below it, which is returned.
  expect(tagList.addTag('Work/Daily')).toMatchObject({ tag: 'Daily', level: 2 })
  tagList.addTag('x/x')
  // The middle part is dropped: the tag appears as `Work/Plans`.
  tagList.addTag('Work/any/Plans')
  tagList.pinTag(find('Plans'))
  tagList.pinTag(find('x'))
  // Pinning a pinned tag again moves it to the end instead of unpinning it, hence `x` before
  // `Plans` below.
  tagList.pinTag(find('Plans'))
  await tagList.editTag(find('Daily'), 'Diary')
  const all = ['/Work', 'Work/Diary', 'Work/Plans', '/x', 'x/x']
  expect(shown()).toEqual(all)
  expect(container.read(pinnedTagListProvider).map(({ tag }) => tag)).toEqual(['x', 'Plans'])

  await tagList.refresh()
  expect(shown()).toEqual(all)
  tagList.updateTag({ ...find('Diary'), deleted: true })
  expect(shown()).not.toContain('Work/Diary')
  // Refreshing again shows that the deleted tag doesn't come back from the database.
  await tagList.refresh()
  expect(shown()).not.toContain('Work/Diary')
})

test('refuses an invalid tag name, and says why', async () => {
  const { tagList, shown, find } = await openTags('Work/Daily')
  const before = shown()
  // A name counts as taken on either level: `Daily` exists only below `Work`, yet it is refused as
  // a first-level tag, and `Work` is refused as a child of `New`.
  for (const [name, reason] of [
    ['/b', 'Tag cannot be empty'],
    ['a/', 'Tag cannot be empty'],
    ['Daily', 'Tag "Daily" existed'],
    ['New/Work', 'Tag "Work" existed'],
    ['Daily/More', 'Daily is a secondary tag'],
  ]) {
    expect(tagList.addTag(String(name)), name).toBeNull()
    expect(toast.value.text).toBe(reason)
  }
  await tagList.editTag(find('Daily'), 'a/b')
  expect(toast.value.text).toBe('Only two tag levels are supported')
  expect(shown()).toEqual(before)
})

test("reverts changes that can't be saved, and says so", async () => {
  const { tagList, db, shown, find } = await openTags('Work', 'Home')
  await tagList.refresh()
  const before = shown()
  // SQLite now refuses writes on this connection but still reads, so the saved tags can be loaded
  // again.
  db().run('PRAGMA query_only = ON')
  tagList.addTag('Travel')
  // Has to run before anything is awaited, while the failed save hasn't been undone yet.
  expect(shown()).toContain('/Travel')
  await vi.waitFor(() => expect(shown()).toEqual(before))
  expect(toast.value.text).toMatch(/^Save failed: the diary may not/)

  // Two changes are pending at once here, and both have to be undone, not just the later one.
  tagList.updateTag({ ...find('Home'), deleted: true })
  tagList.addTag('Travel')
  expect(shown()).toEqual(['/Travel', '/Work'])
  await vi.waitFor(() => expect(shown()).toEqual(before))
})

test('shows tags that a sync has changed', async () => {
  const { db, shown } = await openTags('Work')
  // Goes past the notifier, as a sync would, so the list has to learn of the change from the core.
  db().run("UPDATE vomo_diary_tag SET tag = 'Job'")
  await vi.waitFor(() => expect(shown()).toEqual(['/Job']))
})

test('keeps a tag that is added during a refresh', async () => {
  const { tagList, shown } = await openTags('Work')
  // Deliberately not awaited: `Travel` is added while the refresh is under way, and its result
  // must not drop the new tag.
  const refreshed = tagList.refresh()
  tagList.addTag('Travel')
  await refreshed
  expect(shown()).toEqual(['/Travel', '/Work'])
})

test('changes a tag from the tree without its children and its parent', async () => {
  const { container, tagList, shown, find } = await openTags('Work/Daily', 'Work/Plans')
  const [work] = container.read(level1TagListProvider)
  await tagList.editTag(work as Tag, 'Job')
  tagList.updateTag({ ...find('Daily'), deleted: true })
  // `Plans` was found with the name of its parent on it. It has to show as `/Plans`, so that old
  // name must not survive the move.
  tagList.updateTag({ ...find('Plans'), level: 1, parentId: null })
  expect(shown()).toEqual(['/Job', '/Plans'])
})

test('sorts tags by pronunciation, and lists a child by itself if its parent is deleted', async () => {
  const { tagList, drawer, shown, find } = await openTags('重庆', '北京/晨跑', '🍎 apple', 'Zoo/Ape')
  // Waits because the first order may come before the pronunciations are loaded. By sound, 北京
  // (běi) stands before 重庆 (chóng).
  await vi.waitFor(() =>
    expect(shown()).toEqual(['/🍎 apple', '/Zoo', 'Zoo/Ape', '/北京', '北京/晨跑', '/重庆']),
  )
  expect([find('Zoo/Ape').tag, find('Ape').tag]).toEqual(['Ape', 'Ape'])
  // The search ignores case and looks at the full name, so `zo` also finds `Ape` through
  // `Zoo/Ape`.
  expect(drawer.searchTagByName('zo').map(({ tag }) => tag)).toEqual(['Zoo', 'Ape'])
  tagList.updateTag({ ...find('Zoo'), deleted: true })
  expect(shown()).toContain('/Ape')
})
