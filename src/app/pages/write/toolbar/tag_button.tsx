import { HashIcon } from '@phosphor-icons/react/Hash'
import type { EditButton } from '#app/editor/tools/edit_button.ts'
import { outlineIcon } from '#app/editor/tools/outline_icon.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { editTagsProvider } from '#app/state/editing/edit_tags.ts'
import { tagByIdProvider } from '#app/state/tags/drawer_tag_list.ts'
import { S } from '#common/texts/s.ts'

export const tagButton: EditButton = {
  id: 'tag',
  label: () => S.tags,
  icon: outlineIcon(HashIcon),
  useButtonState: () => ({ isSet: useWatch(editTagsProvider, (tags) => tags.length > 0) }),
  async onTap({ ref }) {
    const ids = ref.read(diaryEditInfoProvider)?.rels.map(({ tagId }) => tagId) ?? []
    const tags = await NavigationHelper.selectTag(ids)
    if (!tags) return
    // Keeps those tags of the entry that this device doesn't know yet, because they haven't been synced.
    const unknownIds = ids.filter((id) => !ref.read(tagByIdProvider).has(id))
    ref.notifier(diaryEditInfoProvider).chooseTags([...tags.map(({ id }) => id), ...unknownIds])
  },
  onLongPress: ({ ref }) => ref.notifier(diaryEditInfoProvider).chooseTags([]),
}
