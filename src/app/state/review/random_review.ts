import { core } from '#app/bridge/core.ts'
import { AsyncValue } from '#app/providers/async_value.ts'
import { AsyncNotifier } from '#app/providers/notifier.ts'
import { asyncNotifierProvider, notifierProvider } from '#app/providers/provider.ts'
import { RecordNotifier } from '#app/state/record_notifier.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { RandomReviewConfigEntity } from '#common/records/review/random_review_config.ts'
import type { DataChange } from '#common/tables/data_change.ts'
import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'

/** Which entries may be dealt. It stays for the next visit. */
class RandomReviewConfig extends RecordNotifier<'RandomReviewConfigEntity'> {
  constructor() {
    super('RandomReviewConfigEntity')
  }

  updateToReSearch(config: RandomReviewConfigEntity): void {
    void this.replace(config)
  }
}

export const randomReviewConfigProvider = notifierProvider(
  'randomReviewConfigProvider',
  () => new RandomReviewConfig(),
  { autoDispose: true },
)

interface Dealt {
  /** Another one for every round, in which no card comes twice. */
  readonly round: number
  readonly diaries: readonly Diary[]
}

let rounds = 0

/** The entries of the review, in the order in which they were dealt. What is deleted leaves them, wherever that was done. */
class RandomReviewDiaries extends AsyncNotifier<Dealt> {
  build(): Promise<Dealt> {
    const config = this.ref.watch(randomReviewConfigProvider)
    refreshOnChange(this.ref, [diaryPiece, diaryMediaTable, diaryComment], (change) => this.#follow(change))
    return deal(config)
  }

  /** Another round. The old one stays until it is there. One by a choice that has changed meanwhile is too late. */
  async refresh(): Promise<void> {
    const config = this.ref.read(randomReviewConfigProvider)
    const answer = await deal(config).then(AsyncValue.value, (error) =>
      AsyncValue.error<Dealt>(error, this.state.value),
    )
    if (config === this.ref.read(randomReviewConfigProvider)) this.state = answer
  }

  async #follow({ diaries: changed }: DataChange): Promise<void> {
    const held = this.state.value?.diaries.map(({ id }) => id) ?? []
    const concerned = changed ? held.filter((id) => changed.includes(id)) : held
    if (concerned.length === 0) return
    const living = new Map(
      (await core.diaryPieceDao.queryDiariesByIds(concerned)).map((diary) => [diary.id, diary]),
    )
    const { value } = this.state
    if (!value) return
    const diaries = value.diaries.flatMap((diary) =>
      concerned.includes(diary.id) ? (living.get(diary.id) ?? []) : diary,
    )
    this.state = { ...this.state, value: { ...value, diaries } }
  }
}

async function deal(config: RandomReviewConfigEntity): Promise<Dealt> {
  const ids = await core.diaryPieceDao.dealReview(config)
  const found = new Map((await core.diaryPieceDao.queryDiariesByIds(ids)).map((diary) => [diary.id, diary]))
  return { round: ++rounds, diaries: ids.flatMap((id) => found.get(id) ?? []) }
}

export const randomReviewDiariesProvider = asyncNotifierProvider(
  'randomReviewDiariesProvider',
  () => new RandomReviewDiaries(),
  { autoDispose: true },
)
