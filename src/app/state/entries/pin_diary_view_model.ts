import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { SettingRecordNotifier } from '#app/state/setting_record_notifier.ts'
import { PinDiary } from '#common/records/entries/pin_diary.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'

const maxPins = 5

/** Which entries are pinned to the top of the home list. */
class PinDiaryViewModel extends SettingRecordNotifier<'pin_diary'> {
  constructor() {
    super('pin_diary')
  }

  isPinned(id: string): boolean {
    return this.state.diaries.some(({ diaryId }) => diaryId === id)
  }

  async addDiary(id: string): Promise<void> {
    const pins = this.state.diaries
    if (pins.length >= maxPins) {
      ToastHelper.showToast(S.pinDiaryLimitReached)
      return
    }
    const pin = PinDiary.of({ diaryId: id, position: pins.length + 1, pinTime: now() })
    await this.#show([...pins, pin], S.pinDiarySuccess)
  }

  async removeDiary(id: string): Promise<void> {
    await this.#show(this.#without([id]), S.unpinDiarySuccess)
  }

  /** Removes the pins of entries that were just deleted together. */
  async removeDeletedDiary(ids: readonly string[]): Promise<void> {
    if (ids.length > 0) await this.#show(this.#without(ids))
  }

  async #show(diaries: readonly PinDiary[], message = ''): Promise<void> {
    if (!(await this.replace({ diaries }))) return
    ToastHelper.showToast(message)
    await this.#prune()
  }

  /** Removes the pins of all deleted entries, because a pin can outlive the deletion of its entry. */
  async #prune(): Promise<void> {
    const ids = this.state.diaries.map(({ diaryId }) => diaryId)
    const deleted = await core.diaryPieceDao.queryDeletedDiariesByIds(ids)
    if (deleted.length > 0) await this.#show(this.#without(deleted.map(({ id }) => id)))
  }

  #without(ids: readonly string[]): readonly PinDiary[] {
    return this.state.diaries.filter(({ diaryId }) => !ids.includes(diaryId))
  }
}

export const pinDiaryViewModelProvider = notifierProvider(
  'pinDiaryViewModelProvider',
  () => new PinDiaryViewModel(),
)
