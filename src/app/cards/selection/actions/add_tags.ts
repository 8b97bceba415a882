import { core } from '#app/bridge/core.ts'
import { telling } from '#app/layers/telling.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import type { ChoiceAction } from './choice_action.ts'

export const addTags: ChoiceAction = {
  title: () => S.tags,
  async run({ ids }) {
    const tags = await NavigationHelper.selectTag([])
    if (!tags || tags.length === 0) return
    const tagIds = tags.map(({ id }) => id)
    if (await telling(() => core.diaryTagRelDao.addTagsToDiaries(ids, tagIds)))
      ToastHelper.showToast(S.attachSuccess)
  },
}
