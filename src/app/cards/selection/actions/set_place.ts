import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import type { SelectionAction } from './selection_action.ts'

export const setPlace: SelectionAction = {
  title: () => S.location,
  async run({ ids }) {
    const place = await NavigationHelper.selectLocation()
    if (!place) return
    if (!(await NavigationHelper.showWarn({ title: S.setSelectedDiaryLocationConfirm(place.text) }))) return
    const time = now()
    const extra = place.extra ?? DiaryLocationExtra.typed(place.text, time)
    const where = { location: place.text, extra }
    if (await saveOrToast(() => core.diaryPieceDao.updateDiaryPieceLocation(ids, where, time)))
      ToastHelper.showToast(S.attachSuccess)
  },
}
