import { core } from '#app/bridge/core.ts'
import { PageMemory } from '#app/bridge/page_memory.ts'
import { telling } from '#app/layers/telling.ts'
import { asyncNotifierProvider } from '#app/providers/provider.ts'
import { CoreAnswer } from '#app/state/core_answer.ts'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { now } from '#common/time/clock.ts'

/** What lies in the recycle bin, the last deleted first. An entry leaves it when the core has written so. */
class TrashDiary extends CoreAnswer<readonly Diary[]> {
  constructor() {
    super([diaryPiece], () => core.diaryPieceDao.queryAllDeletedDiary())
  }

  /** Brings an entry back with all that was deleted with it. */
  restoreDiary({ id }: Pick<Diary, 'id'>): Promise<void> {
    return this.#write(async () => {
      await core.diaryPieceDao.markDiariesDeleted([id], false, now())
      const diary = await core.diaryPieceDao.queryDiaryById(id)
      if (diary) this.ref.notifier(homeDiaryListProvider).addDiary(diary)
    })
  }

  deleteDiary({ id }: Pick<Diary, 'id'>): Promise<void> {
    return this.#deleteForGood([id])
  }

  clearAllDiary(): Promise<void> {
    return this.#deleteForGood(this.state.value?.map(({ id }) => id) ?? [])
  }

  #deleteForGood(ids: readonly string[]): Promise<void> {
    return this.#write(async () => {
      await core.diaryPieceDao.deleteDiariesForGood(ids, now(), PageMemory.all())
    })
  }

  async #write(write: () => Promise<void>): Promise<void> {
    await telling(write)
    await this.refresh()
  }
}

export const trashDiaryProvider = asyncNotifierProvider('trashDiaryProvider', () => new TrashDiary(), {
  autoDispose: true,
})
