import { BugHelper } from '#app/bridge/bug_helper.ts'
import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { calendarDateProvider } from '#app/state/calendar/calendar_date.ts'
import { todayProvider } from '#app/state/calendar/today.ts'
import { diaryCacheProvider, initialCardCount } from '#app/state/entries/diary_cache.ts'
import { pinDiaryListViewModelProvider } from '#app/state/entries/pin_diary_list_view_model.ts'
import { thisDayThatYearProvider } from '#app/state/entries/this_day_that_year.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import { reasonOf } from '#common/errors/error_reason.ts'
import { errorText } from '#common/errors/error_text.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryOutline } from '#common/records/entries/diary_outline.ts'
import {
  type OutlineQuery,
  type TimelineCursor,
  timelinePageSize,
} from '#common/records/entries/outline_query.ts'
import type { HomeDiaryType } from '#common/records/home/home_diary_type.ts'
import { inHomeOrder } from '#common/records/home/home_order.ts'
import type { DataChange } from '#common/tables/data_change.ts'
import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import { diaryTag } from '#common/tables/diary_tag.ts'
import { S } from '#common/texts/s.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import { homePageStateProvider } from './home_page_state.ts'
import { homeQueryProvider } from './home_query.ts'

interface HomeList {
  /** What these entries are. While the next list loads, the page may ask for something else already. */
  readonly mode: HomeDiaryType
  readonly wanted: OutlineQuery | null
  /** In no order that anybody may count on: `homeDiaryListViewModelProvider` has them as the page shows them. */
  readonly diaries: readonly DiaryOutline[]
  /** Behind it lie the pages that are not loaded yet; null when there are none. */
  readonly end: TimelineCursor | null
  /** An entry that somebody has just written, and looks for. */
  readonly sought: string | null
}

/**
 * The entries of the home page's list. It loads by itself when the page is to list something else, and follows every
 * change in the database. What changes an entry reports it here all the same: then it shows at once.
 */
class HomeDiaryList extends Notifier<HomeList> {
  /** The number of the latest load. Whatever was asked before it, and answered after, says nothing any more. */
  #load = 0
  #loading: Promise<void> = Promise.resolve()
  #turn: Promise<void> = Promise.resolve()
  /** What the person has changed here stays in sight until the next load, also when it belongs elsewhere now. */
  #staying = new Set<string>()

  build(): HomeList {
    this.ref.listen(homeQueryProvider, () => void this.refresh(), { select: JSON.stringify })
    // "This day" is another one from midnight on, and what was dated ahead is due.
    this.ref.listen(todayProvider, () => void this.#reload(this.state.diaries.length))
    refreshOnChange(this.ref, [diaryPiece, diaryPieceTagRel, diaryTag, diaryComment], (change) =>
      this.#follow(change),
    )
    return {
      mode: this.ref.read(homePageStateProvider).homeDiaryType,
      wanted: null,
      diaries: [],
      end: null,
      sought: null,
    }
  }

  /** Loads the list from its beginning. */
  refresh(): Promise<void> {
    return this.#reload()
  }

  /** Loads the next page, where the list has pages. */
  loadMore(): Promise<void> {
    return this.#loadPage().catch((error) => BugHelper.report(error))
  }

  /** Loads all pages that are left, or fails. */
  async loadRest(): Promise<void> {
    // A change in the database can begin the list anew meanwhile, with the pages that it had.
    while (this.state.end) await this.#loadPage(Number.MAX_SAFE_INTEGER)
  }

  /** A new entry, or one that came back from the recycle bin. Where the page shows one day, it goes to the entry's. */
  addDiary(diary: Diary): void {
    const { wanted } = this.state
    const isTimeline = wanted?.of === 'timeline'
    const isOfShownDay = wanted?.of === 'day' && wanted.day === diary.date && !diary.isCapsule
    // Somebody has just written it and looks for it, also where its own page is not loaded yet.
    if (isTimeline) this.#staying.add(diary.id)
    if ((isTimeline || isOfShownDay) && !this.#heldIds().has(diary.id))
      this.#show([...this.state.diaries, DiaryOutline.of(diary)])
    if ((isTimeline || wanted?.of === 'day') && !diary.isCapsule)
      this.state = { ...this.state, sought: diary.id }
    this.#report([diary])
    const isElsewhere =
      (wanted?.of === 'day' && wanted.day !== diary.date) ||
      (wanted?.of === 'month and day' && !TimeHelper.isSameMD(wanted.day, diary.date))
    if (isElsewhere && !diary.isCapsule) this.ref.notifier(calendarDateProvider).updateDate(diary.date)
  }

  /** The entry that was sought is in sight. */
  found(): void {
    this.state = { ...this.state, sought: null }
  }

  /** An entry that has changed. */
  updateDiary(diary: Diary): void {
    this.#staying.add(diary.id)
    this.#report([diary])
  }

  /** Entries that were changed together. Those that have lost the tag whose list this is leave it. */
  updateDiaries(diaries: readonly Diary[]): void {
    if (this.state.wanted?.of !== 'tag') for (const { id } of diaries) this.#staying.add(id)
    this.#report(diaries)
  }

  /** An entry that has left the list without being deleted, such as a time capsule that was buried again. */
  removeDiary({ id }: Pick<Diary, 'id'>): void {
    this.#staying.delete(id)
    this.#show(this.state.diaries.filter((diary) => diary.id !== id))
  }

  #loadPage(count = timelinePageSize): Promise<void> {
    return this.#inTurn(async (isCurrent) => {
      const { wanted, end } = this.state
      if (wanted?.of !== 'timeline' || !end) return
      const asked = { ...wanted, behind: end, count }
      const page = await core.diaryPieceDao.getOutlines(asked)
      if (!isCurrent()) return
      const held = this.#heldIds()
      const diaries = [...this.state.diaries, ...page.filter(({ id }) => !held.has(id))]
      this.state = { ...this.state, diaries, end: endOf(asked, page) }
    })
  }

  /** `atLeast` keeps the pages that the person has scrolled through. */
  #reload(atLeast = 0): Promise<void> {
    const load = ++this.#load
    this.#loading = this.#answer(load, atLeast).catch((error) => {
      // Of a diary that has stopped the page says so by itself, and it asks again afterwards.
      if (load !== this.#load || reasonOf(error) === 'errorStopped') return
      BugHelper.report(error)
      ToastHelper.showToast(S.loadFailedWithError(errorText(error)))
    })
    return this.#loading
  }

  async #answer(load: number, atLeast: number): Promise<void> {
    const mode = this.ref.read(homePageStateProvider).homeDiaryType
    const wanted = this.ref.read(homeQueryProvider)
    const asked = wanted?.of === 'timeline' ? { ...wanted, count: Math.max(wanted.count, atLeast) } : wanted
    const [diaries, pinned] = await Promise.all([
      asked ? core.diaryPieceDao.getOutlines(asked) : [],
      // Without them the list is still worth showing.
      this.ref.ready(pinDiaryListViewModelProvider).catch(() => []),
      // The line above the list would push it down if it came later.
      this.ref.ready(thisDayThatYearProvider).catch(() => null),
    ])
    if (load !== this.#load) return
    const first = [...pinned, ...this.#firstOf(diaries)]
    await this.ref.notifier(diaryCacheProvider).prepare(first.map(({ id }) => id))
    if (load !== this.#load) return
    this.#staying.clear()
    this.state = { ...this.state, mode, wanted, diaries, end: asked && endOf(asked, diaries) }
  }

  /** The entries that the page shows first. */
  #firstOf(diaries: readonly DiaryOutline[]): readonly DiaryOutline[] {
    const config = this.ref.read(homePageStateProvider)
    const { showTimeLineDesc } = this.ref.read(diaryConfigStateProvider)
    return inHomeOrder(diaries, config, showTimeLineDesc).slice(0, initialCardCount)
  }

  /** Follows what was written in the database, whoever did it. */
  #follow({ tables, diaries }: DataChange): Promise<void> {
    const { of } = this.state.wanted ?? {}
    const areTagsConcerned = (of === 'tag' || of === 'untagged') && tables.includes(diaryTag.sqlName)
    return diaries === null || areTagsConcerned
      ? this.#reload(this.state.diaries.length)
      : this.#take(diaries)
  }

  /** Shows these entries at once as they are now. */
  #report(diaries: readonly Diary[]): void {
    const changed = new Map(diaries.map((diary) => [diary.id, DiaryOutline.of(diary)]))
    for (const diary of diaries) this.ref.notifier(diaryCacheProvider).put(diary)
    this.#show(this.state.diaries.map((diary) => changed.get(diary.id) ?? diary))
    void this.#take([...changed.keys()])
  }

  /** Asks which of the changed entries belong here: some come, some go, and some have another place. */
  #take(ids: readonly string[]): Promise<void> {
    return this.#inTurn(async (isCurrent) => {
      const { wanted } = this.state
      if (!wanted || ids.length === 0) return
      const changed = await core.diaryPieceDao.getChangedOutlines(ids, wanted)
      if (!isCurrent()) return
      const held = this.#heldIds()
      const belonging = new Set(changed.wanted)
      const now = changed.living.filter(
        (diary) =>
          (held.has(diary.id) && this.#staying.has(diary.id)) ||
          (belonging.has(diary.id) && this.#isOnLoadedPage(diary)),
      )
      const concerned = new Set(ids)
      this.#show([...this.state.diaries.filter(({ id }) => !concerned.has(id)), ...now])
    }).catch((error) => BugHelper.report(error))
  }

  #isOnLoadedPage({ date, time, id }: DiaryOutline): boolean {
    const { wanted, end } = this.state
    if (wanted?.of !== 'timeline' || !end) return true
    const { date: endDate, time: endTime, id: endId } = end
    const distance = date - endDate || time - endTime || Number(id > endId) - Number(id < endId)
    return wanted.toPast ? distance >= 0 : distance <= 0
  }

  /**
   * Pages and changes come one after another, and after a load that is under way. `isCurrent` tells, after an answer,
   * whether the list has begun to load anew since: that load knows more.
   */
  #inTurn(task: (isCurrent: () => boolean) => Promise<void>): Promise<void> {
    const run = async () => {
      for (let loading: unknown; loading !== this.#loading; ) {
        loading = this.#loading
        await loading
      }
      const load = this.#load
      await task(() => load === this.#load)
    }
    const done = this.#turn.then(run)
    // The next one goes on, whatever becomes of this.
    this.#turn = done.catch(() => {})
    return done
  }

  #heldIds(): ReadonlySet<string> {
    return new Set(this.state.diaries.map(({ id }) => id))
  }

  #show(diaries: readonly DiaryOutline[]): void {
    this.state = { ...this.state, diaries }
  }
}

export const homeDiaryListProvider = notifierProvider('homeDiaryListProvider', () => new HomeDiaryList())

/** The place behind which the next page begins. A page that is not full is the last one. */
function endOf(wanted: OutlineQuery, page: readonly DiaryOutline[]): TimelineCursor | null {
  return wanted.of === 'timeline' && page.length === wanted.count ? (page.at(-1) ?? null) : null
}
