import { core } from '#app/bridge/core.ts'
import { AsyncValue } from '#app/providers/async_value.ts'
import { AsyncNotifier } from '#app/providers/notifier.ts'
import { asyncNotifierProvider, notifierProvider } from '#app/providers/provider.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import { SettingRecordNotifier } from '#app/state/setting_record_notifier.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { RandomReviewConfigEntity } from '#common/records/review/random_review_config.ts'
import { diaryComment } from '#common/tables/comment_table.ts'
import type { DataChange } from '#common/tables/data_change.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'

/** Which entries the random review may contain. This is stored for the next visit. */
class RandomReviewConfig extends SettingRecordNotifier<'RandomReviewConfigEntity'> {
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

interface ReviewRound {
  /**
   * Number of this random selection. When it changes, the page starts again at the first entry. No entry appears twice in a
   * selection.
   */
  readonly round: number
  readonly diaries: readonly Diary[]
}

let roundCount = 0

/** The entries of the random review in their random order. Deleted entries disappear from the review. */
class RandomReviewDiaries extends AsyncNotifier<ReviewRound> {
  build(): Promise<ReviewRound> {
    const config = this.ref.watch(randomReviewConfigProvider)
    refreshOnChange(this.ref, [diaryPiece, diaryMediaTable, diaryComment], (change) =>
      this.#updateEntries(change),
    )
    return loadRound(config)
  }

  /**
   * Loads another random selection. The old one stays until then. If the user has changed the settings of the review meanwhile,
   * the result is ignored.
   */
  async refresh(): Promise<void> {
    const config = this.ref.read(randomReviewConfigProvider)
    const result = await loadRound(config).then(AsyncValue.value, (error) =>
      AsyncValue.error<ReviewRound>(error, this.state.value),
    )
    if (config === this.ref.read(randomReviewConfigProvider)) this.state = result
  }

  async #updateEntries({ diaries: changed }: DataChange): Promise<void> {
    const shownIds = this.state.value?.diaries.map(({ id }) => id) ?? []
    const changedIds = changed ? shownIds.filter((id) => changed.includes(id)) : shownIds
    if (changedIds.length === 0) return
    const existing = new Map(
      (await core.diaryPieceDao.queryDiariesByIds(changedIds)).map((diary) => [diary.id, diary]),
    )
    const { value } = this.state
    if (!value) return
    const diaries = value.diaries.flatMap((diary) =>
      changedIds.includes(diary.id) ? (existing.get(diary.id) ?? []) : diary,
    )
    this.state = { ...this.state, value: { ...value, diaries } }
  }
}

async function loadRound(config: RandomReviewConfigEntity): Promise<ReviewRound> {
  const ids = await core.diaryPieceDao.dealReview(config)
  const found = new Map((await core.diaryPieceDao.queryDiariesByIds(ids)).map((diary) => [diary.id, diary]))
  return { round: ++roundCount, diaries: ids.flatMap((id) => found.get(id) ?? []) }
}

export const randomReviewDiariesProvider = asyncNotifierProvider(
  'randomReviewDiariesProvider',
  () => new RandomReviewDiaries(),
  { autoDispose: true },
)
