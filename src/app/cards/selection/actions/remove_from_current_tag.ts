import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import type { SelectionAction } from './selection_action.ts'

/** Removes entries from the list of a tag. Entries that are in the list because of a child tag lose the child tag. */
export const removeFromCurrentTag: SelectionAction = {
  title: () => S.remove,
  isAvailable: ({ tag }) => tag !== undefined,
  async run({ ids, tag }) {
    if (!tag) return
    const title = S.removeSelectedDiariesFromTagConfirm(TagMapper.fullTag(tag), ids.length)
    if (!(await NavigationHelper.showWarn({ title }))) return
    const { removeDiaryFromTag } = core.diaryTagRelDao
    const remove = () => Promise.all([tag, ...tag.children].map(({ id }) => removeDiaryFromTag(ids, id)))
    if (await saveOrToast(remove)) ToastHelper.showToast(S.removeSuccess)
  },
}
