import { HashIcon } from '@phosphor-icons/react/Hash'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useWatch } from '#app/providers/provider_scope.tsx'
import { diaryEditInfoProvider } from '#app/state/editing/diary_edit_info.ts'
import { editTagsProvider } from '#app/state/editing/edit_tags.ts'
import { tagByIdProvider } from '#app/state/tags/drawer_tag_list.ts'
import type { ToolbarIcon } from '#app/widgets/buttons/toolbar_svg_item.tsx'
import { S } from '#common/texts/s.ts'
import type { EditButton } from './edit_button.ts'

/** Filled, the sign would be a box with a hole in it. */
const TagIcon: ToolbarIcon = ({ size = 22, weight }) => (
  <HashIcon size={size} weight={weight === 'fill' ? 'bold' : 'regular'} />
)

export const tagButton: EditButton = {
  id: 'tag',
  label: () => S.tags,
  useLook: () => ({ icon: TagIcon, isSet: useWatch(editTagsProvider, (tags) => tags.length > 0) }),
  async onTap({ ref }) {
    const ids = ref.read(diaryEditInfoProvider)?.rels.map(({ tagId }) => tagId) ?? []
    const tags = await NavigationHelper.selectTag(ids)
    if (!tags) return
    // A tag may still be on its way here from another device.
    const unseen = ids.filter((id) => !ref.read(tagByIdProvider).has(id))
    ref.notifier(diaryEditInfoProvider).chooseTags([...tags.map(({ id }) => id), ...unseen])
  },
  onLongPress: ({ ref }) => ref.notifier(diaryEditInfoProvider).chooseTags([]),
}
