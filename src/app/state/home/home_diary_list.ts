import { BugHelper } from '#app/bridge/bug_helper.ts'
import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { knownDiariesProvider } from '#app/state/entries/known_diaries.ts'
import { pinDiaryViewModelProvider } from '#app/state/entries/pin_diary_view_model.ts'
import { syncStateProvider } from '#app/state/sync/sync_state.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryOutline } from '#common/records/entries/diary_outline.ts'
import type { WantedOutlines } from '#common/records/entries/wanted_outlines.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import { homeWantedProvider } from './home_wanted.ts'

export interface HomeList {
  /** What it answers. While the next list loads, the page asks for something else already. */
  readonly wanted: WantedOutlines | null
  /** In no order that anybody may count on: `homeDiaryListViewModelProvider` has them as the page shows them. */
  readonly diaries: readonly DiaryOutline[]
}

/**
 * The entries of the home page's list. It loads by itself when the page lists something else. What writes an entry
 * reports it here, so that it shows at once and the next sync carries it.
 */
export class HomeDiaryList extends Notifier<HomeList> {
  build(): HomeList {
    this.ref.listen(homeWantedProvider, () => void this.refresh(), { select: JSON.stringify })
    return { wanted: null, diaries: [] }
  }

  /** Loads the list from its beginning. */
  async refresh(): Promise<void> {
    const wanted = this.ref.read(homeWantedProvider)
    const diaries = wanted ? await core.diaryPieceDao.getOutlines(wanted) : []
    this.state = { wanted, diaries }
  }

  /** Loads the next page, where the list has pages. */
  async loadMore(): Promise<void> {}

  /** A new entry, or one that came back from the recycle bin. Where the page shows one day, it goes to the entry's. */
  addDiary(diary: Diary): void {
    this.updateDiary(diary)
    const { wanted } = this.state
    const showsOneDay = wanted?.of === 'day' || wanted?.of === 'month and day'
    if (showsOneDay && !diary.isCapsule) this.ref.notifier(calendarDateProvider).updateDate(diary.date)
  }

  /** An entry that has changed. It stays in sight until the next load, also when it belongs elsewhere now. */
  updateDiary(diary: Diary): void {
    this.updateDiaries([diary])
  }

  updateDiaries(diaries: readonly Diary[]): void {
    const changed = new Map(diaries.map((diary) => [diary.id, DiaryOutline.of(diary)]))
    for (const diary of diaries) this.ref.notifier(knownDiariesProvider).put(diary)
    this.#show(this.state.diaries.map((diary) => changed.get(diary.id) ?? diary))
    this.ref.notifier(syncStateProvider).setNeedSync()
  }

  /** An entry that has left the list without being deleted, such as a time capsule that was buried again. */
  removeDiary({ id }: Pick<Diary, 'id'>): void {
    this.removeDiaries([id])
  }

  /** Entries that somebody else has deleted. */
  removeDiaries(ids: readonly string[]): void {
    this.#show(this.state.diaries.filter(({ id }) => !ids.includes(id)))
    this.ref.notifier(syncStateProvider).setNeedSync()
  }

  /**
   * Puts an entry into the recycle bin, and its pin away. It leaves the list at once and comes back when it could not
   * be deleted, with a message. Answers whether it was.
   */
  async deleteDiary({ id }: Pick<Diary, 'id'>): Promise<boolean> {
    this.removeDiaries([id])
    try {
      await core.diaryPieceDao.markDiariesDeleted([id], true, now())
    } catch (error) {
      BugHelper.report(error)
      ToastHelper.showToast(S.saveFailed((error as Error).message))
      await this.refresh()
      return false
    }
    if (this.ref.notifier(pinDiaryViewModelProvider).isPinned(id)) {
      await this.ref.notifier(pinDiaryViewModelProvider).removeDeletedDiary([id])
    }
    return true
  }

  #show(diaries: readonly DiaryOutline[]): void {
    this.state = { ...this.state, diaries }
  }
}

export const homeDiaryListProvider = notifierProvider('homeDiaryListProvider', () => new HomeDiaryList())
