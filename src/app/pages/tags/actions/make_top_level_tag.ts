/*
 * Turns a secondary tag into a top-level one, so it is offered just for tags with a parent.
 * `level` and `parentId` change together: level 2 under 'a' becomes level 1 with null.
 */
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import type { TagAction } from './tag_action.ts'

export const makeTopLevelTag: TagAction = {
  title: () => S.turnToFirstLevelTag,
  isAvailable: ({ tag }) => TagMapper.hasParent(tag),
  run: ({ tag, ref }) =>
    ref.notifier(tagListProvider).updateTag({ ...tag, level: 1, parentId: null, updateTime: now() }),
}
