import { core } from '#app/bridge/core.ts'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { diaryCacheProvider, initialCardCount } from '#app/state/entries/diary_cache.ts'
import { thisDayThatYearProvider } from '#app/state/entries/entry_count_on_this_day.ts'
import { pinDiaryListViewModelProvider } from '#app/state/entries/pin_diary_list_view_model.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import { classifyError } from '#common/errors/error_reason.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryOutline } from '#common/records/entry_lists/diary_outline.ts'
import {
  type EntryListQuery,
  type TimelineCursor,
  timelinePageSize,
} from '#common/records/entry_lists/entry_list_query.ts'
import { filterAndSortEntries } from '#common/records/home/filter_and_sort_entries.ts'
import type { HomeDiaryType } from '#common/records/home/home_entry_lists.ts'
import { diaryComment } from '#common/tables/comment_table.ts'
import type { DataChange } from '#common/tables/data_change.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryTag } from '#common/tables/tag_table.ts'
import { S } from '#common/texts/s.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { homePageStateProvider } from './chosen_home_list.ts'
import { homeQueryProvider } from './home_query.ts'

interface HomeList {
  /**
   * Mode of the home page to which these entries belong. While the next list is loading, the page may already be in another
   * mode.
   */
  readonly mode: HomeDiaryType
  readonly query: EntryListQuery | null
  /** The loaded entries, unsorted. `homeDiaryListViewModelProvider` has them in the order of the page. */
  readonly diaries: readonly DiaryOutline[]
  /** Position of the last loaded entry, after which loading continues. Null if all entries are loaded. */
  readonly end: TimelineCursor | null
  /** Id of an entry that the user has just written and expects to see. The list scrolls to it. */
  readonly scrollTarget: string | null
}

/**
 * The entries of the home page's list. It loads by itself when the page needs another list, and follows every change in the
 * database. Code that changes an entry reports it here as well, so that the change shows at once.
 */
class HomeDiaryList extends Notifier<HomeList> {
  /** Number of the latest load. Results of requests that were made before it are ignored. */
  #latestLoad = 0
  #loading: Promise<void> = Promise.resolve()
  #lastTask: Promise<void> = Promise.resolve()
  /**
   * Ids of entries that the user has changed on this page. They stay visible until the next load, even if they no longer belong
   * to this list.
   */
  #keptIds = new Set<string>()

  build(): HomeList {
    this.ref.listen(homeQueryProvider, () => void this.refresh(), { select: JSON.stringify })
    // At midnight the meaning of "this day" changes, and entries for the new day become visible.
    this.ref.listen(todayProvider, () => void this.#reload(this.state.diaries.length))
    refreshOnChange(this.ref, [diaryPiece, diaryPieceTagRel, diaryTag, diaryComment], (change) =>
      this.#update(change),
    )
    return {
      mode: this.ref.read(homePageStateProvider).homeDiaryType,
      query: null,
      diaries: [],
      end: null,
      scrollTarget: null,
    }
  }

  /** Loads the list from its beginning. */
  refresh(): Promise<void> {
    return this.#reload()
  }

  /** Loads the next page, if the list has pages. */
  loadMore(): Promise<void> {
    return this.#loadPage().catch((error) => BugHelper.report(error))
  }

  /** Loads all remaining pages. Throws if that fails. */
  async loadRest(): Promise<void> {
    // During the loading, a change in the database can make the list load again, with only the pages that it had. So this
    // repeats until everything is loaded.
    while (this.state.end) await this.#loadPage(Number.MAX_SAFE_INTEGER)
  }

  /**
   * Shows an entry that is new or was restored from the recycle bin. If the page lists a single day, it switches to the entry's
   * day.
   */
  addDiary(diary: Diary): void {
    const { query } = this.state
    const isTimeline = query?.of === 'timeline'
    const isOfShownDay = query?.of === 'day' && query.day === diary.date && !diary.isCapsule
    // The user has just written the entry and expects to see it, even if the list hasn't been loaded up to its day.
    if (isTimeline) this.#keptIds.add(diary.id)
    if ((isTimeline || isOfShownDay) && !this.#loadedIds().has(diary.id))
      this.#show([...this.state.diaries, DiaryOutline.of(diary)])
    if ((isTimeline || query?.of === 'day') && !diary.isCapsule)
      this.state = { ...this.state, scrollTarget: diary.id }
    this.#showChanged(diary)
    const isElsewhere =
      (query?.of === 'day' && query.day !== diary.date) ||
      (query?.of === 'month and day' && !TimeHelper.isSameMD(query.day, diary.date))
    if (isElsewhere && !diary.isCapsule) this.ref.notifier(calendarDateProvider).updateDate(diary.date)
  }

  /** Called when the entry to which the list scrolls is visible. */
  clearScrollTarget(): void {
    this.state = { ...this.state, scrollTarget: null }
  }

  /** Shows the new version of an entry that the user has changed. */
  updateDiary(diary: Diary): void {
    this.#keptIds.add(diary.id)
    this.#showChanged(diary)
  }

  /**
   * Removes an entry from the list that isn't deleted but no longer belongs there, such as a time capsule that was sealed
   * again.
   */
  removeDiary({ id }: Pick<Diary, 'id'>): void {
    this.#keptIds.delete(id)
    this.#show(this.state.diaries.filter((diary) => diary.id !== id))
  }

  #loadPage(count = timelinePageSize): Promise<void> {
    return this.#enqueue(async (isCurrent) => {
      const { query, end } = this.state
      if (query?.of !== 'timeline' || !end) return
      const request = { ...query, after: end, count }
      const page = await core.diaryPieceDao.getOutlines(request)
      if (!isCurrent()) return
      const loadedIds = this.#loadedIds()
      const diaries = [...this.state.diaries, ...page.filter(({ id }) => !loadedIds.has(id))]
      this.state = { ...this.state, diaries, end: endOf(request, page) }
    })
  }

  /** Loads the list again, with at least `atLeast` entries. So the pages through which the user has scrolled stay. */
  #reload(atLeast = 0): Promise<void> {
    const load = ++this.#latestLoad
    this.#loading = this.#loadList(load, atLeast).catch((error) => {
      // Shows no message if the core has stopped: the page already says so, and the list loads again afterwards.
      if (load !== this.#latestLoad || classifyError(error) === 'errorStopped') return
      BugHelper.report(error)
      ToastHelper.showToast(S.loadFailedWithError(localizedErrorText(error)))
    })
    return this.#loading
  }

  async #loadList(load: number, atLeast: number): Promise<void> {
    const mode = this.ref.read(homePageStateProvider).homeDiaryType
    const query = this.ref.read(homeQueryProvider)
    const request = query?.of === 'timeline' ? { ...query, count: Math.max(query.count, atLeast) } : query
    const [diaries, pinned] = await Promise.all([
      request ? core.diaryPieceDao.getOutlines(request) : [],
      // If the pinned entries can't be loaded, the list appears without them.
      this.ref.ready(pinDiaryListViewModelProvider).catch(() => []),
      // The number of entries on this day in earlier years appears above the list. It would push the list down if it came
      // later.
      this.ref.ready(thisDayThatYearProvider).catch(() => null),
    ])
    if (load !== this.#latestLoad) return
    const first = [...pinned, ...this.#firstCards(diaries)]
    await this.ref.notifier(diaryCacheProvider).preload(first.map(({ id }) => id))
    if (load !== this.#latestLoad) return
    this.#keptIds.clear()
    this.state = { ...this.state, mode, query, diaries, end: request && endOf(request, diaries) }
  }

  #firstCards(diaries: readonly DiaryOutline[]): readonly DiaryOutline[] {
    const config = this.ref.read(homePageStateProvider)
    const { showTimeLineDesc } = this.ref.read(diaryConfigStateProvider)
    return filterAndSortEntries(diaries, config, showTimeLineDesc).slice(0, initialCardCount)
  }

  /** Updates the list after any change in the database. */
  #update({ tables, diaries }: DataChange): Promise<void> {
    const { of } = this.state.query ?? {}
    const areTagsConcerned = (of === 'tag' || of === 'untagged') && tables.includes(diaryTag.sqlName)
    return diaries === null || areTagsConcerned
      ? this.#reload(this.state.diaries.length)
      : this.#updateEntries(diaries)
  }

  /** Shows the new version of an entry at once. */
  #showChanged(diary: Diary): void {
    const changed = DiaryOutline.of(diary)
    this.ref.notifier(diaryCacheProvider).put(diary)
    this.#show(this.state.diaries.map((known) => (known.id === diary.id ? changed : known)))
    void this.#updateEntries([diary.id])
  }

  /** Asks the core which of the changed entries belong to this list. Some may appear, disappear or move. */
  #updateEntries(ids: readonly string[]): Promise<void> {
    return this.#enqueue(async (isCurrent) => {
      const { query } = this.state
      if (!query || ids.length === 0) return
      const changed = await core.diaryPieceDao.getChangedOutlines(ids, query)
      if (!isCurrent()) return
      const loadedIds = this.#loadedIds()
      const listedIds = new Set(changed.matching)
      const shown = changed.existing.filter(
        (diary) =>
          (loadedIds.has(diary.id) && this.#keptIds.has(diary.id)) ||
          (listedIds.has(diary.id) && this.#isOnLoadedPage(diary)),
      )
      const changedIds = new Set(ids)
      this.#show([...this.state.diaries.filter(({ id }) => !changedIds.has(id)), ...shown])
    }).catch((error) => BugHelper.report(error))
  }

  #isOnLoadedPage({ date, time, id }: DiaryOutline): boolean {
    const { query, end } = this.state
    if (query?.of !== 'timeline' || !end) return true
    const { date: endDate, time: endTime, id: endId } = end
    const distance = date - endDate || time - endTime || Number(id > endId) - Number(id < endId)
    return query.newestFirst ? distance >= 0 : distance <= 0
  }

  /**
   * Runs tasks one after another, and after the current load. After a request, a task must check `isCurrent`: if the list has
   * started to load again since, the result is out of date.
   */
  #enqueue(task: (isCurrent: () => boolean) => Promise<void>): Promise<void> {
    const run = async () => {
      for (let loading: unknown; loading !== this.#loading; ) {
        loading = this.#loading
        await loading
      }
      const load = this.#latestLoad
      await task(() => load === this.#latestLoad)
    }
    const done = this.#lastTask.then(run)
    // If this task fails, the next task must still run.
    this.#lastTask = done.catch(() => {})
    return done
  }

  #loadedIds(): ReadonlySet<string> {
    return new Set(this.state.diaries.map(({ id }) => id))
  }

  #show(diaries: readonly DiaryOutline[]): void {
    this.state = { ...this.state, diaries }
  }
}

export const homeDiaryListProvider = notifierProvider('homeDiaryListProvider', () => new HomeDiaryList())

/**
 * Returns the position after which the next page begins, or null after the last page. A page that isn't full is the last one.
 */
function endOf(wanted: EntryListQuery, page: readonly DiaryOutline[]): TimelineCursor | null {
  return wanted.of === 'timeline' && page.length === wanted.count ? (page.at(-1) ?? null) : null
}
