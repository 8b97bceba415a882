/*
 * Marks a tag as deleted after two checks: it must have no secondary tags, and the user must
 * confirm.
 */
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { tagListProvider } from '#app/state/tags/tag_list.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import type { TagAction } from './tag_action.ts'

/** Deletes a tag and removes it from its entries. The entries themselves stay. */
export const deleteTag: TagAction = {
  title: () => S.delete,
  isDestructive: true,
  async run({ tag, ref }) {
    const tags = ref.notifier(tagListProvider)
    // Checked before asking, so nobody confirms a deletion that is then refused. Sub-tags would
    // otherwise keep a `parentId` that points to a deleted tag.
    if (tags.hasSecondaryTags(tag)) return ToastHelper.showToast(S.cantDeleteWithSecondaryTagHint)
    const isSure = await NavigationHelper.showWarn({ title: S.tip, content: S.deleteTagConfirm(tag.tag) })
    // The record is kept and only flagged.
    if (isSure) tags.updateTag({ ...tag, deleted: true, updateTime: now() })
  },
}
