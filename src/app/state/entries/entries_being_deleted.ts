import { core } from '#app/bridge/core.ts'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { deleteOrToast } from '#app/layers/toast_on_failure.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { pauseRefresh, refreshOnChange } from '#app/state/refresh_on_change.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { now } from '#common/time/clock.ts'
import { sleep } from '#common/time/sleep.ts'
import { pinDiaryViewModelProvider } from './pin_diary_view_model.ts'

/**
 * State of each entry that the user has deleted: `going` while its card disappears, and `gone` when no list shows it any more.
 */
type DeletionStates = ReadonlyMap<string, 'going' | 'gone'>

/** Animation with which a card disappears. It calls `remove` when the list may close the gap. */
type ExitAnimation = (remove: () => void) => Promise<unknown>

const maxExitTime = 3000

/**
 * Entries that are being moved to the recycle bin. Lists use `withoutDeleted` to leave out the ones that are gone. The cards of
 * the others show their animation.
 */
class DeletedDiaries extends Notifier<DeletionStates> {
  /** Entries whose deletion isn't saved yet. The database may still list them. */
  readonly #unsaved = new Set<string>()

  build(): DeletionStates {
    refreshOnChange(this.ref, [diaryPiece], () => this.#forgetRestored())
    return new Map()
  }

  /**
   * Moves entries to the recycle bin and removes their pins. They are deleted at once, but their cards stay until `exitAnimation`
   * has ended. If deleting fails, they come back with a message. Returns whether it succeeded.
   */
  async delete(ids: readonly string[], exitAnimation?: ExitAnimation): Promise<boolean> {
    this.#mark(ids, exitAnimation ? 'going' : 'gone')
    for (const id of ids) this.#unsaved.add(id)
    const deletion = deleteOrToast(() => core.diaryPieceDao.markDiariesDeleted(ids, true, now()))
    if (exitAnimation) {
      const remove = () => this.#mark(ids, 'gone')
      // The cards are removed even if the animation doesn't finish. In a hidden page no animation runs.
      const end = Promise.race([exitAnimation(remove), sleep(maxExitTime)])
        .catch(BugHelper.report)
        .finally(remove)
      pauseRefresh(end)
      await end
    }
    const isDeleted = await deletion
    for (const id of ids) this.#unsaved.delete(id)
    if (!isDeleted) this.#forget(ids)
    else await this.#unpin(ids)
    return isDeleted
  }

  async #unpin(ids: readonly string[]): Promise<void> {
    const pins = this.ref.notifier(pinDiaryViewModelProvider)
    if (ids.some((id) => pins.isPinned(id))) await pins.removeDeletedDiary(ids)
  }

  /** Shows entries again that were restored from the recycle bin, here or on another device. */
  async #forgetRestored(): Promise<void> {
    const ids = [...this.state.keys()].filter((id) => !this.#unsaved.has(id))
    if (ids.length === 0) return
    const restored = await core.diaryPieceDao.getOutlines({ of: 'these', ids })
    // The user may have deleted a restored entry again meanwhile.
    this.#forget(restored.map(({ id }) => id).filter((id) => !this.#unsaved.has(id)))
  }

  #mark(ids: readonly string[], state: 'going' | 'gone'): void {
    if (ids.every((id) => this.state.get(id) === state)) return
    this.state = new Map([...this.state, ...ids.map((id) => [id, state] as const)])
  }

  #forget(ids: readonly string[]): void {
    if (ids.length > 0) this.state = new Map([...this.state].filter(([id]) => !ids.includes(id)))
  }
}

export const deletedDiariesProvider = notifierProvider('deletedDiariesProvider', () => new DeletedDiaries())

/** Leaves out the entries that are gone. If there are none, returns the same list, so that it doesn't render again. */
export function withoutDeleted<D extends Pick<Diary, 'id'>>(
  diaries: readonly D[],
  deleted: DeletionStates,
): readonly D[] {
  const isGone = ({ id }: D) => deleted.get(id) === 'gone'
  return diaries.some(isGone) ? diaries.filter((diary) => !isGone(diary)) : diaries
}
