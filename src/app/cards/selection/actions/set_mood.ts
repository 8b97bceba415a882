import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import type { SelectionAction } from './selection_action.ts'

export const setMood: SelectionAction = {
  title: () => S.mood,
  async run({ ids }) {
    const mood = await NavigationHelper.selectMood()
    if (mood === null) return
    const title = mood === '' ? S.clearSelectedDiaryMoodConfirm : S.setSelectedDiaryMoodConfirm
    if (!(await NavigationHelper.showWarn({ title }))) return
    if (await saveOrToast(() => core.diaryPieceDao.updateDiaryPieceMood(ids, mood, now())))
      ToastHelper.showToast(S.attachSuccess)
  },
}
