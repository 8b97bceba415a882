import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider, provider } from '#app/providers/provider.ts'
import { diaryCacheProvider } from '#app/state/entries/diary_cache.ts'
import { deletedDiariesProvider } from '#app/state/entries/entries_being_deleted.ts'
import {
  fiveYearDiaryViewModelProvider,
  thatYearThisDayDiariesViewModelProvider,
} from '#app/state/home/day_through_years.ts'
import { homeDiaryListProvider } from '#app/state/home/home_diary_list.ts'
import { homeDiaryListViewModelProvider } from '#app/state/home/sorted_home_list.ts'
import { randomReviewDiariesProvider } from '#app/state/review/random_review.ts'
import { searchFilterDiaryProvider } from '#app/state/search/filtered_search_result.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DiaryOutline } from '#common/records/entry_lists/diary_outline.ts'
import type { DiariesType } from '#common/records/entry_lists/pages_with_entry_cards.ts'
import { HomeDiaryType } from '#common/records/home/home_entry_lists.ts'

interface DiaryDetailContent {
  /** The entries between which the user can swipe, in the order of the list in which they have tapped one. */
  readonly diaries: readonly DiaryOutline[]
  /** Id of the open entry. */
  readonly id: string
  /** Whether the entries come from the home page's list. Then the page of the entry follows the changes of that list. */
  readonly isFromHome: boolean
  /** Ids of time capsules that are still sealed, but that the user has opened anyway. */
  readonly unsealed: readonly string[]
}

/** When fewer entries than this follow the open one, the list loads its next page. */
const loadAheadCount = 5

/** All entries of the home page, in the order in which it shows them. */
const homeDetailDiariesProvider = provider<readonly DiaryOutline[]>('homeDetailDiariesProvider', (ref) => {
  const { mode } = ref.watch(homeDiaryListProvider)
  const years = HomeDiaryType.isCalendarFive(mode)
    ? ref.watch(fiveYearDiaryViewModelProvider)
    : HomeDiaryType.isThisDayThatYear(mode)
      ? ref.watch(thatYearThisDayDiariesViewModelProvider)
      : null
  return years?.flatMap(({ diaries }) => diaries) ?? ref.watch(homeDiaryListViewModelProvider)
})

/** The entry that is open on its own page, and the entries before and after it. */
class DiaryDetail extends Notifier<DiaryDetailContent | null> {
  build(): DiaryDetailContent | null {
    this.ref.listen(homeDetailDiariesProvider, (diaries) => {
      if (this.state?.isFromHome) this.#updateEntries(diaries)
    })
    return null
  }

  /** Opens an entry between its neighbours in the list in which the user has tapped it. */
  async initDiary(diary: Diary, type: DiariesType = 'other'): Promise<void> {
    const open = this.state
    if (type === 'detail' && open?.id === diary.id) {
      this.state = { ...open, unsealed: [...open.unsealed, diary.id] }
      return
    }
    this.ref.notifier(diaryCacheProvider).put(diary)
    const listed = this.#listed(type)
    const isListed = listed.some(({ id }) => id === diary.id)
    const isFromHome = isListed && type !== 'search' && type !== 'review'
    const diaries = isListed ? listed : [DiaryOutline.of(diary)]
    this.state = { diaries, id: diary.id, isFromHome, unsealed: [diary.id] }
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

  /** Called when the user has swiped to another entry. */
  turnTo(id: string): void {
    if (!this.state) return
    this.state = { ...this.state, id }
    this.#loadAhead()
  }

  /** Deletes the open entry and shows the one before it, or else the one after it. Returns false if there is no other entry. */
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
    const { diaries = [], id, isFromHome } = this.state ?? {}
    const left = diaries.length - 1 - diaries.findIndex((diary) => diary.id === id)
    if (isFromHome && left < loadAheadCount) void this.ref.notifier(homeDiaryListProvider).loadMore()
  }

  /** If the open entry has disappeared, opens the one that has taken its place. */
  #updateEntries(diaries: readonly DiaryOutline[]): void {
    const open = this.state
    if (!open || diaries.length === 0) return
    const index = open.diaries.findIndex(({ id }) => id === open.id)
    const next = diaries.find(({ id }) => id === open.id) ?? diaries[Math.min(index, diaries.length - 1)]
    if (next) this.state = { ...open, diaries, id: next.id }
  }
}

export const diaryDetailProvider = notifierProvider('diaryDetailProvider', () => new DiaryDetail())
