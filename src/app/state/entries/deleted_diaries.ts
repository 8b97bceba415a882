import { BugHelper } from '#app/bridge/bug_helper.ts'
import { core } from '#app/bridge/core.ts'
import { deleteOrToast } from '#app/layers/toast_on_failure.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { pauseRefresh, refreshOnChange } from '#app/state/refresh_on_change.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { now } from '#common/time/clock.ts'
import { sleep } from '#common/time/sleep.ts'
import { pinDiaryViewModelProvider } from './pin_diary_view_model.ts'

/** How far each entry is that the person has deleted: its card is going in sight, or no list shows it any more. */
type Leaving = ReadonlyMap<string, 'going' | 'gone'>

/** How a card goes. It calls `remove` when the lists are to close up. */
type Farewell = (remove: () => void) => Promise<unknown>

const longestFarewell = 3000

/**
 * The entries on their way into the recycle bin. Whatever lists entries leaves out those that are gone, by `withoutGone`;
 * the cards of the others show how they go.
 */
class LeavingDiaries extends Notifier<Leaving> {
  /** The database may still say that they live. */
  readonly #beingWritten = new Set<string>()

  build(): Leaving {
    refreshOnChange(this.ref, [diaryPiece], () => this.#forgetLiving())
    return new Map()
  }

  /**
   * Puts entries into the recycle bin, and their pins away. That is written at once; their cards stay as long as
   * `farewell` wants. They come back, with a message, when they can't be deleted. Answers whether they were.
   */
  async delete(ids: readonly string[], farewell?: Farewell): Promise<boolean> {
    this.#mark(ids, farewell ? 'going' : 'gone')
    for (const id of ids) this.#beingWritten.add(id)
    const deletion = deleteOrToast(() => core.diaryPieceDao.markDiariesDeleted(ids, true, now()))
    if (farewell) {
      const remove = () => this.#mark(ids, 'gone')
      // However it goes, it is gone in the end: on a page that is out of sight nothing moves.
      const end = Promise.race([farewell(remove), sleep(longestFarewell)])
        .catch(BugHelper.report)
        .finally(remove)
      pauseRefresh(end)
      await end
    }
    const isDeleted = await deletion
    for (const id of ids) this.#beingWritten.delete(id)
    if (!isDeleted) this.#forget(ids)
    else await this.#unpin(ids)
    return isDeleted
  }

  async #unpin(ids: readonly string[]): Promise<void> {
    const pins = this.ref.notifier(pinDiaryViewModelProvider)
    if (ids.some((id) => pins.isPinned(id))) await pins.removeDeletedDiary(ids)
  }

  /** An entry comes back out of the bin here, or on another device. */
  async #forgetLiving(): Promise<void> {
    const ids = [...this.state.keys()].filter((id) => !this.#beingWritten.has(id))
    if (ids.length === 0) return
    const living = await core.diaryPieceDao.getOutlines({ of: 'these', ids })
    // Somebody may have deleted one of them again meanwhile.
    this.#forget(living.map(({ id }) => id).filter((id) => !this.#beingWritten.has(id)))
  }

  #mark(ids: readonly string[], step: 'going' | 'gone'): void {
    if (ids.every((id) => this.state.get(id) === step)) return
    this.state = new Map([...this.state, ...ids.map((id) => [id, step] as const)])
  }

  #forget(ids: readonly string[]): void {
    if (ids.length > 0) this.state = new Map([...this.state].filter(([id]) => !ids.includes(id)))
  }
}

export const deletedDiariesProvider = notifierProvider('deletedDiariesProvider', () => new LeavingDiaries())

/** The same list as long as nothing in it is gone, so that nobody draws it anew for nothing. */
export function withoutGone<D extends Pick<Diary, 'id'>>(
  diaries: readonly D[],
  leaving: Leaving,
): readonly D[] {
  const isGone = ({ id }: D) => leaving.get(id) === 'gone'
  return diaries.some(isGone) ? diaries.filter((diary) => !isGone(diary)) : diaries
}
