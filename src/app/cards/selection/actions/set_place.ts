import { core } from '#app/bridge/core.ts'
import { telling } from '#app/layers/telling.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import type { ChoiceAction } from './choice_action.ts'

export const setPlace: ChoiceAction = {
  title: () => S.location,
  async run({ ids }) {
    const place = await NavigationHelper.selectLocation()
    if (!place) return
    if (!(await NavigationHelper.showWarn({ title: S.setSelectedDiaryLocationConfirm(place.text) }))) return
    const time = now()
    const extra = place.extra ?? DiaryLocationExtra.typed(place.text, time)
    const where = { location: place.text, extra }
    if (await telling(() => core.diaryPieceDao.updateDiaryPieceLocation(ids, where, time)))
      ToastHelper.showToast(S.attachSuccess)
  },
}
