import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { tagByIdProvider } from '#app/state/tags/ordered_tags.ts'
import { isDeepEqual } from '#common/records/is_deep_equal.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { diaryEditInfoProvider } from './diary_edit_info.ts'

/** The tags of the entry in the editor, in the order in which they were added. */
class EditTags extends Notifier<readonly Tag[]> {
  build(): readonly Tag[] {
    const ids = this.ref.watch(diaryEditInfoProvider)?.rels.map(({ tagId }) => tagId) ?? []
    const tags = this.ref.watch(tagByIdProvider)
    const chosen = ids.flatMap((id) => tags.get(id) ?? [])
    // The entry changes with every word that the user types. If the tags are the same, returns the same list, so that they
    // don't render again.
    const { before } = this.latestBuild
    return before && isDeepEqual(before, chosen) ? before : chosen
  }
}

export const editTagsProvider = notifierProvider('editTagsProvider', () => new EditTags(), {
  autoDispose: true,
})
