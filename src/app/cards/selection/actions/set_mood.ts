import { core } from '#app/bridge/core.ts'
import { telling } from '#app/layers/telling.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import type { ChoiceAction } from './choice_action.ts'

export const setMood: ChoiceAction = {
  title: () => S.mood,
  async run({ ids }) {
    const mood = await NavigationHelper.selectMood()
    if (mood === null) return
    const title = mood === '' ? S.clearSelectedDiaryMoodConfirm : S.setSelectedDiaryMoodConfirm
    if (!(await NavigationHelper.showWarn({ title }))) return
    if (await telling(() => core.diaryPieceDao.updateDiaryPieceMood(ids, mood, now())))
      ToastHelper.showToast(S.attachSuccess)
  },
}
