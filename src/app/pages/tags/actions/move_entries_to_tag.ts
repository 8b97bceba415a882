/*
 * Runs three steps in order: select a target, confirm, move the relations. The tag record is never
 * written, just the links between entries and tags.
 */
import { core } from '#app/bridge/core.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { TagMapper } from '#common/records/tags/tag_mapper.ts'
import { S } from '#common/texts/s.ts'
import type { TagAction } from './tag_action.ts'

/** Gives all entries of a tag another tag instead. The old tag still exists, without entries. */
export const moveEntriesToTag: TagAction = {
  title: () => S.moveTagDiaries,
  subtitle: () => S.moveTagDiariesDesc,
  hasNextStep: true,
  async run({ tag }) {
    const target = await NavigationHelper.selectOneTag()
    // Stops when nothing was selected or when source and target are the same tag.
    if (!target || target.id === tag.id) return
    const isSure = await NavigationHelper.showWarn({
      title: S.tip,
      content: S.moveTagDiaryConfirm(TagMapper.fullTag(tag), TagMapper.fullTag(target)),
    })
    if (!isSure) return
    // Passed as a function, so `saveOrToast` starts the move itself and gets to see its failure.
    await saveOrToast(() => core.diaryTagRelDao.moveRel(tag.id, target.id))
  },
}
