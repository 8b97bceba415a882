/*
 * Loads the deleted entries from the core and lets the user restore them or delete them for good.
 * Each change runs through `#write`, which waits for the core and then loads the list again, so no
 * method edits the list itself. A restored entry is also passed to the home list.
 */
import { core } from '#app/bridge/core.ts'
import { UnsavedWorkStorage } from '#app/bridge/unsaved_work_storage.ts'
import { saveOrToast } from '#app/layers/toast_on_failure.ts'
import { asyncNotifierProvider } from '#app/providers/provider.ts'
import { CoreQuery } from '#app/state/core_query.ts'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { now } from '#common/time/clock.ts'

/** The entries in the recycle bin, the last deleted first. An entry disappears from it when the core has saved the change. */
class TrashDiary extends CoreQuery<readonly Diary[]> {
  constructor() {
    super([diaryPiece], () => core.diaryPieceDao.queryAllDeletedDiary())
  }

  /** Restores an entry with everything that was deleted with it. */
  restoreDiary({ id }: Pick<Diary, 'id'>): Promise<void> {
    return this.#write(async () => {
      await core.diaryPieceDao.markDiariesDeleted([id], false, now())
      const diary = await core.diaryPieceDao.queryDiaryById(id)
      // The entry is read after its mark is removed, so the home list doesn't receive it in its
      // deleted state. If it can't be found, the home list is left alone.
      if (diary) this.ref.notifier(homeDiaryListProvider).addDiary(diary)
    })
  }

  deleteDiary({ id }: Pick<Diary, 'id'>): Promise<void> {
    return this.#deleteForGood([id])
  }

  clearAllDiary(): Promise<void> {
    // Covers just the entries in the loaded list. Before the first load there is no value, so no
    // ids are passed.
    return this.#deleteForGood(this.state.value?.map(({ id }) => id) ?? [])
  }

  #deleteForGood(ids: readonly string[]): Promise<void> {
    return this.#write(async () => {
      await core.diaryPieceDao.deleteDiariesForGood(ids, now(), UnsavedWorkStorage.all())
    })
  }

  async #write(write: () => Promise<void>): Promise<void> {
    await saveOrToast(write)
    await this.refresh()
  }
}

export const trashDiaryProvider = asyncNotifierProvider('trashDiaryProvider', () => new TrashDiary(), {
  autoDispose: true,
})
