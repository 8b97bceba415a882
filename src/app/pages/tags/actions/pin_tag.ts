/*
 * Pins or unpins a tag. Title and `run` ask the same `isPinned`, so the label matches what a tap
 * does.
 */
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import type { TagAction } from './tag_action.ts'

export const pinTag: TagAction = {
  title: ({ tag }) => (TagMapper.isPinned(tag) ? S.tagUnpin : S.tagPin),
  run({ tag, ref }) {
    const tags = ref.notifier(tagListProvider)
    // Unpinning just sets position 0; for pinning, the notifier takes over.
    if (TagMapper.isPinned(tag)) tags.updateTag({ ...tag, pinPosition: 0, updateTime: now() })
    else tags.pinTag(tag)
  },
}
