import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import type { SelectionAction } from './selection_action.ts'

export const addTags: SelectionAction = {
  title: () => S.tags,
  async run({ ids }) {
    const tags = await NavigationHelper.selectTag([])
    if (!tags || tags.length === 0) return
    const tagIds = tags.map(({ id }) => id)
    if (await saveOrToast(() => core.diaryTagRelDao.addTagsToDiaries(ids, tagIds)))
      ToastHelper.showToast(S.attachSuccess)
  },
}
