/*
 * Flips a tag's `archived` flag: an archived tag gets the title for cancelling, and running it
 * stores `archived: false` with a new update time.
 */
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import type { TagAction } from './tag_action.ts'

export const archiveTag: TagAction = {
  title: ({ tag }) => (tag.archived ? S.cancelArchive : S.archive),
  run: ({ tag, ref }) =>
    ref.notifier(tagListProvider).updateTag({ ...tag, archived: !tag.archived, updateTime: now() }),
}
