/*
 * Asks for a target tag, has the user confirm, then moves the entry relations from the touched tag
 * to the target. Each step can end the action without a change.
 */
import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { errorWords } from '#common/errors/error_words.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import type { TagAction } from './tag_action.ts'

/** Merges a tag into another one: all its entries get that instead. The tag itself stays, without any. */
export const moveDiaries: TagAction = {
  title: () => S.moveTagDiaries,
  subtitle: () => S.moveTagDiariesDesc,
  leadsOn: true,
  async run({ tag }) {
    const target = await NavigationHelper.selectOneTag()
    // Covers a closed selector as well as the tag itself, for which a move would have no effect.
    if (!target || target.id === tag.id) return
    const isSure = await NavigationHelper.showWarn({
      title: S.tip,
      content: S.moveTagDiaryConfirm(TagMapper.fullTag(tag), TagMapper.fullTag(target)),
    })
    if (!isSure) return
    try {
      // The `await` keeps a rejected move inside the `try`, so that it ends in a toast.
      await core.diaryTagRelDao.moveRel(tag.id, target.id)
    } catch (error) {
      ToastHelper.showToast(S.saveFailed(errorWords(error)))
    }
  },
}
