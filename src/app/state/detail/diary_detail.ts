import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider, provider } from '#app/providers/provider.ts'
import { deletedDiariesProvider } from '#app/state/entries/deleted_diaries.ts'
import { diaryCacheProvider } from '#app/state/entries/diary_cache.ts'
import {
  fiveYearDiaryViewModelProvider,
  thatYearThisDayDiariesViewModelProvider,
} from '#app/state/home/day_through_years.ts'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { homeDiaryListViewModelProvider } from '#app/state/home/home_diary_list_view_model.ts'
import { randomReviewDiariesProvider } from '#app/state/review/random_review.ts'
import { searchFilterDiaryProvider } from '#app/state/search/search_filter_diary.ts'
import type { DiariesType } from '#common/records/entries/diaries_type.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryOutline } from '#common/records/entries/diary_outline.ts'
import { HomeDiaryType } from '#common/records/home/home_diary_type.ts'

interface DiaryDetailContent {
  /** The entries between which the person turns pages, in the order of the list where they have touched one. */
  readonly diaries: readonly DiaryOutline[]
  /** The one that is open. */
  readonly id: string
  /** Whether the home page's list is the one; its changes show here too. */
  readonly isOfHome: boolean
  /** Sealed time capsules that the person has asked to read. */
  readonly unsealed: readonly string[]
}

/** With fewer pages left, the list loads its next ones. */
const fewPages = 5

/** The entries of the home page one after another, as they stand there. */
const homeDetailDiariesProvider = provider<readonly DiaryOutline[]>('homeDetailDiariesProvider', (ref) => {
  const { mode } = ref.watch(homeDiaryListProvider)
  const years = HomeDiaryType.isCalendarFive(mode)
    ? ref.watch(fiveYearDiaryViewModelProvider)
    : HomeDiaryType.isThisDayThatYear(mode)
      ? ref.watch(thatYearThisDayDiariesViewModelProvider)
      : null
  return years?.flatMap(({ diaries }) => diaries) ?? ref.watch(homeDiaryListViewModelProvider)
})

/** The entry that is open on a page of its own, and its neighbours there. */
class DiaryDetail extends Notifier<DiaryDetailContent | null> {
  build(): DiaryDetailContent | null {
    this.ref.listen(homeDetailDiariesProvider, (diaries) => {
      if (this.state?.isOfHome) this.#follow(diaries)
    })
    return null
  }

  /** Opens an entry between its neighbours in the list where the person has touched it. */
  async initDiary(diary: Diary, type: DiariesType = 'other'): Promise<void> {
    const open = this.state
    if (type === 'detail' && open?.id === diary.id) {
      this.state = { ...open, unsealed: [...open.unsealed, diary.id] }
      return
    }
    this.ref.notifier(diaryCacheProvider).put(diary)
    const listed = this.#listed(type)
    const isListed = listed.some(({ id }) => id === diary.id)
    const isOfHome = isListed && type !== 'search' && type !== 'review'
    const diaries = isListed ? listed : [DiaryOutline.of(diary)]
    this.state = { diaries, id: diary.id, isOfHome, unsealed: [diary.id] }
    const closed = NavigationHelper.goDiaryDetailPage()
    this.#loadAhead()
    await closed
  }

  #listed(type: DiariesType): readonly DiaryOutline[] {
    if (type === 'review')
      return this.ref.read(randomReviewDiariesProvider).value?.diaries.map(DiaryOutline.of) ?? []
    if (type === 'search') return this.ref.read(searchFilterDiaryProvider)
    return type === 'home' || type === 'other' ? this.ref.read(homeDetailDiariesProvider) : []
  }

  /** The finger has turned to another page. */
  turnTo(id: string): void {
    if (!this.state) return
    this.state = { ...this.state, id }
    this.#loadAhead()
  }

  /** Deletes the open entry and shows the one before it. Answers false when there is no other. */
  deleteCurrentDiary(): boolean {
    const { diaries = [], id = '' } = this.state ?? {}
    const index = diaries.findIndex((diary) => diary.id === id)
    const next = diaries[index - 1] ?? diaries[index + 1]
    if (this.state && next) {
      this.state = { ...this.state, id: next.id, diaries: diaries.filter((diary) => diary.id !== id) }
    }
    void this.ref.notifier(deletedDiariesProvider).delete([id])
    return next !== undefined
  }

  #loadAhead(): void {
    const { diaries = [], id, isOfHome } = this.state ?? {}
    const left = diaries.length - 1 - diaries.findIndex((diary) => diary.id === id)
    if (isOfHome && left < fewPages) void this.ref.notifier(homeDiaryListProvider).loadMore()
  }

  /** Where the open entry is gone, the one that has taken its place is open. */
  #follow(diaries: readonly DiaryOutline[]): void {
    const open = this.state
    if (!open || diaries.length === 0) return
    const index = open.diaries.findIndex(({ id }) => id === open.id)
    const next = diaries.find(({ id }) => id === open.id) ?? diaries[Math.min(index, diaries.length - 1)]
    if (next) this.state = { ...open, diaries, id: next.id }
  }
}

export const diaryDetailProvider = notifierProvider('diaryDetailProvider', () => new DiaryDetail())
