/*
 * Lets the user choose the entry's tags. The selector starts with the ids from the entry's `rels`,
 * and its result replaces them all at once, so ids that it can't return have to be added again.
 */
import { HashIcon } from '@phosphor-icons/react/Hash'
import { boldInsteadOfFilledIcon } from '#app/editor/tools/bold_instead_of_filled_icon.tsx'
import type { EditButton } from '#app/editor/tools/edit_button.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { editTagsProvider } from '#app/state/editing/tags_of_edited_entry.ts'
import { tagByIdProvider } from '#app/state/tags/ordered_tags.ts'
import { S } from '#common/texts/s.ts'

export const tagButton: EditButton = {
  id: 'tag',
  label: () => S.tags,
  icon: boldInsteadOfFilledIcon(HashIcon),
  useButtonState: () => ({ isSet: useWatch(editTagsProvider, (tags) => tags.length > 0) }),
  async onTap({ ref }) {
    const ids = ref.read(diaryEditInfoProvider)?.rels.map(({ tagId }) => tagId) ?? []
    const tags = await NavigationHelper.selectTag(ids)
    // An empty list passes this check, so the user can deselect all tags.
    if (!tags) return
    // Keeps those tags of the entry that this device doesn't know yet, because they haven't been synced.
    const unknownIds = ids.filter((id) => !ref.read(tagByIdProvider).has(id))
    // If the entry has a, b and x, x is unknown here and the user keeps only b, the result is b,
    // x.
    ref.notifier(diaryEditInfoProvider).chooseTags([...tags.map(({ id }) => id), ...unknownIds])
  },
  onLongPress: ({ ref }) => ref.notifier(diaryEditInfoProvider).chooseTags([]),
}
