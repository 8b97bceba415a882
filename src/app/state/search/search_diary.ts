import { core } from '#app/bridge/core.ts'
import { AsyncValue } from '#app/providers/async_value.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { diaryCacheProvider, initialCardCount } from '#app/state/entries/diary_cache.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import { drawerTagListProvider, tagByIdProvider } from '#app/state/tags/drawer_tag_list.ts'
import type { FoundDiary } from '#common/records/search/found_diary.ts'
import { emptySearch, type SearchInfo } from '#common/records/search/search_info.ts'
import type { DataChange } from '#common/tables/data_change.ts'
import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import { filterDiary } from './filter_diary.ts'

interface Found {
  readonly asked: SearchInfo
  readonly diaries: readonly FoundDiary[]
  /** Until then these are only the first ones, and nobody can count them. */
  readonly isWhole: boolean
}

const nothing: AsyncValue<Found> = AsyncValue.value({ asked: emptySearch, diaries: [], isWhole: true })

/** A common word is in most entries, and a screen shows six of them. */
const askedFirst = 60

/** What the last search has found. An entry that is changed afterwards stays there until the next one. */
class SearchDiary extends Notifier<AsyncValue<Found>> {
  /** Of the latest search. What an earlier one finds later says nothing any more. */
  #number = 0

  build(): AsyncValue<Found> {
    refreshOnChange(this.ref, [diaryPiece, diaryPieceTagRel, diaryComment], (change) => this.#follow(change))
    return nothing
  }

  /** What shows first is asked for first, so that nobody waits longer the more they have written. */
  async search(asked: SearchInfo): Promise<void> {
    const number = ++this.#number
    // What was found before stays until then. That nothing was says nothing about this search.
    const { value } = this.state
    this.state = AsyncValue.loading(value?.diaries.length ? value : undefined)
    const wanted = this.#wanted(asked)
    try {
      const newestFirst = asked.orderType === 'byAddTimeDesc'
      let diaries = await core.diaryPieceDao.findDiaries(wanted, { count: askedFirst, newestFirst })
      const isWhole = diaries.length < askedFirst
      // The result comes with its first cards.
      const first = filterDiary(diaries, asked, this.ref.read(tagByIdProvider)).slice(0, initialCardCount)
      await this.ref.notifier(diaryCacheProvider).prepare(first.map(({ id }) => id))
      if (number !== this.#number) return
      if (!isWhole) {
        // Of these many may not pass what the person wants besides.
        if (first.length === initialCardCount) this.state = AsyncValue.loading({ asked, diaries, isWhole })
        diaries = await core.diaryPieceDao.findDiaries(wanted)
      }
      if (number === this.#number) this.state = AsyncValue.value({ asked, diaries, isWhole: true })
    } catch (error) {
      if (number === this.#number) this.state = AsyncValue.error(error)
    }
  }

  #wanted({ keyword, moods, tagIds, startDate, endDate }: SearchInfo) {
    const named = this.ref.notifier(drawerTagListProvider).searchTagByName(keyword)
    const namedTagIds = tagIds.length > 0 ? named.map(({ id }) => id) : []
    return { keyword, moods, tagIds, namedTagIds, startDate, endDate }
  }

  clear(): void {
    this.#number++
    this.state = nothing
  }

  async #follow({ diaries }: DataChange): Promise<void> {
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
