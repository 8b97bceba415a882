import { core } from '#app/bridge/core.ts'
import { AsyncNotifier } from '#app/providers/notifier.ts'
import { asyncNotifierProvider } from '#app/providers/provider.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import type { DiaryOutline } from '#common/records/entry_lists/diary_outline.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { pinDiaryViewModelProvider } from './pin_diary_view_model.ts'

/** The pinned entries that aren't deleted. The one that was pinned last comes first. */
class PinDiaryListViewModel extends AsyncNotifier<readonly DiaryOutline[]> {
  async build(): Promise<readonly DiaryOutline[]> {
    const { diaries } = this.ref.watch(pinDiaryViewModelProvider)
    const times = new Map(diaries.map(({ diaryId, pinTime }) => [diaryId, pinTime]))
    const ids = [...times.keys()]
    refreshOnChange(this.ref, [diaryPiece], async ({ diaries: changed }) => {
      if (!changed || changed.some((id) => times.has(id))) this.ref.invalidate(pinDiaryListViewModelProvider)
    })
    const pinned = ids.length > 0 ? await core.diaryPieceDao.getOutlines({ of: 'these', ids }) : []
    const timeOf = ({ id }: DiaryOutline) => times.get(id) ?? 0
    return pinned.toSorted((a, b) => timeOf(b) - timeOf(a))
  }
}

export const pinDiaryListViewModelProvider = asyncNotifierProvider(
  'pinDiaryListViewModelProvider',
  () => new PinDiaryListViewModel(),
)
