/*
 * Puts a top-level tag below another one that the user selects. Tags have two levels here, so a
 * tag that has sub-tags itself can't move down.
 */
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { TagsParentSelectorDialog } from '#app/pages/tags/selection/tags_parent_selector_dialog.tsx'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import type { TagAction } from './tag_action.ts'

export const moveTagUnderParent: TagAction = {
  title: () => S.turnToSecondaryLevelTag,
  // A quick check on the listed tag alone. Its `children` can lack sub-tags shown elsewhere, which
  // is why `run` checks again.
  isAvailable: ({ tag }) => !TagMapper.hasParent(tag) && !TagMapper.hasChildren(tag),
  async run({ tag, ref }) {
    const tags = ref.notifier(tagListProvider)
    // Looks for sub-tags among all tags, since they may be listed in another section of the tags drawer.
    if (tags.hasSecondaryTags(tag)) return ToastHelper.showToast(S.cantDowngradeWithSecondaryTagHint)
    const parent = await NavigationHelper.showBottomDialog<Tag>(<TagsParentSelectorDialog tag={tag} />, {
      pageName: '/TagsParentSelectorDialog',
      halfScreen: true,
    })
    // Closing the dialog without a parent changes nothing. With parent 'p', the tag gets level 2
    // and `parentId` 'p' in one update, as the two fields must agree.
    if (parent) tags.updateTag({ ...tag, level: 2, parentId: parent.id, updateTime: now() })
  },
}
