import { core } from '#app/bridge/core.ts'
import { AsyncNotifier } from '#app/providers/notifier.ts'
import { asyncNotifierProvider } from '#app/providers/provider.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { pinDiaryViewModelProvider } from './pin_diary_view_model.ts'

/** The pinned entries themselves, the last pinned first. */
export class PinDiaryListViewModel extends AsyncNotifier<readonly Diary[]> {
  async build(): Promise<readonly Diary[]> {
    const { diaries } = this.ref.watch(pinDiaryViewModelProvider)
    const times = new Map(diaries.map(({ diaryId, pinTime }) => [diaryId, pinTime]))
    const pinned = await core.diaryPieceDao.queryDiariesByIds([...times.keys()])
    const timeOf = ({ id }: Diary) => times.get(id) ?? 0
    return pinned.toSorted((a, b) => timeOf(b) - timeOf(a))
  }

  /** Loads them again when the changed entry is one of them. Answers whether it is. */
  checkAndRefreshPinDiary(id: string): boolean {
    const isPinned = this.ref.notifier(pinDiaryViewModelProvider).isPinned(id)
    if (isPinned) this.ref.invalidate(pinDiaryListViewModelProvider)
    return isPinned
  }
}

export const pinDiaryListViewModelProvider = asyncNotifierProvider(
  'pinDiaryListViewModelProvider',
  () => new PinDiaryListViewModel(),
)
