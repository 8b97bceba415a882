import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import type { SelectedEntries } from './selection_action.ts'

/** Removes one tag from all selected entries. */
export async function removeTagFromEntries({ ids }: SelectedEntries, tag: Tag): Promise<void> {
  const content = S.removeTagRelationConfirm(TagMapper.fullTag(tag))
  if (!(await NavigationHelper.showWarn({ title: S.tip, content }))) return
  if (await saveOrToast(() => core.diaryTagRelDao.removeDiaryFromTag(ids, tag.id)))
    ToastHelper.showToast(S.operationSuccess)
}
