import { core } from '#app/bridge/core.ts'
import { AsyncValue } from '#app/providers/async_value.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { knownDiariesProvider, screenful } from '#app/state/entries/known_diaries.ts'
import { restOn } from '#app/state/rest_on.ts'
import { drawerTagListProvider, tagByIdProvider } from '#app/state/tags/drawer_tag_list.ts'
import type { FoundDiary } from '#common/records/search/found_diary.ts'
import { emptySearch, SearchInfo } from '#common/records/search/search_info.ts'
import type { DataChange } from '#common/tables/data_change.ts'
import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import { filterDiary } from './filter_diary.ts'
import { SearchAhead } from './search_ahead.ts'

interface Found {
  readonly asked: SearchInfo
  readonly diaries: readonly FoundDiary[]
}

const nothing: AsyncValue<Found> = AsyncValue.value({ asked: emptySearch, diaries: [] })

/** What the last search has found. An entry that is changed afterwards stays there until the next one. */
class SearchDiary extends Notifier<AsyncValue<Found>> {
  /** Of the latest search. What an earlier one finds later says nothing any more. */
  #number = 0
  readonly #ahead = new SearchAhead(
    (asked) => this.#find(asked, core.diaryPieceDao.findDiaries),
    (asked) => this.#find(asked, core.diaryPieceDao.findFewDiaries),
  )

  build(): AsyncValue<Found> {
    restOn(this.ref, [diaryPiece, diaryPieceTagRel, diaryComment], (change) => this.#follow(change))
    return nothing
  }

  async search(asked: SearchInfo): Promise<void> {
    const number = ++this.#number
    // What was found before stays until then. That nothing was says nothing about this search.
    const { value } = this.state
    this.state = AsyncValue.loading(value?.diaries.length ? value : undefined)
    try {
      const diaries = await this.#ahead.take(asked)
      if (number === this.#number) this.state = AsyncValue.value({ asked, diaries })
    } catch (error) {
      if (number === this.#number) this.state = AsyncValue.error(error)
    }
  }

  /** For somebody who still types. */
  lookAhead(asked: SearchInfo): void {
    if (SearchInfo.startSearch(asked)) this.#ahead.begin(asked)
    else this.#ahead.forget()
  }

  async #find<Answer extends readonly FoundDiary[] | null>(
    asked: SearchInfo,
    find: (...wanted: Parameters<typeof core.diaryPieceDao.findDiaries>) => Promise<Answer>,
  ): Promise<Answer> {
    const { keyword, moods, tagIds, startDate, endDate } = asked
    const named = this.ref.notifier(drawerTagListProvider).searchTagByName(keyword)
    const namedTagIds = tagIds.length > 0 ? named.map(({ id }) => id) : []
    const wanted = { keyword, moods, tagIds, namedTagIds, startDate, endDate }
    const diaries = await find(wanted)
    if (!diaries) return diaries
    // The result comes with its first cards.
    const first = filterDiary(diaries, asked, this.ref.read(tagByIdProvider)).slice(0, screenful)
    await this.ref.notifier(knownDiariesProvider).prepare(first.map(({ id }) => id))
    return diaries
  }

  clear(): void {
    this.#number++
    this.state = nothing
  }

  async #follow({ diaries }: DataChange): Promise<void> {
    this.#ahead.forget()
    const held = this.state.value?.diaries.map(({ id }) => id) ?? []
    const ids = diaries ? held.filter((id) => diaries.includes(id)) : held
    if (ids.length > 0) this.#replace(ids, await core.diaryPieceDao.getFoundDiaries(ids))
  }

  #replace(ids: readonly string[], living: readonly FoundDiary[]): void {
    const { value } = this.state
    if (!value) return
    const concerned = new Set(ids)
    const now = new Map(living.map((diary) => [diary.id, diary]))
    const diaries = value.diaries.flatMap((diary) =>
      concerned.has(diary.id) ? (now.get(diary.id) ?? []) : diary,
    )
    this.state = { ...this.state, value: { ...value, diaries } }
  }
}

export const searchDiaryProvider = notifierProvider('searchDiaryProvider', () => new SearchDiary())
