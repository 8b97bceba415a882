import { core } from '#app/bridge/core.ts'
import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import type { Diary, DiaryChanges } from '#common/records/entries/diary.ts'
import { diaryComment } from '#common/tables/comment_table.ts'
import { diaryPiece } from '#common/tables/entry_table.ts'
import { diaryPieceTagRel } from '#common/tables/entry_tag_link_table.ts'
import { diaryMediaTable } from '#common/tables/media_table.ts'
import { S } from '#common/texts/s.ts'

type Diaries = ReadonlyMap<string, Diary>

/** Number of cards that are loaded before a list appears. It is more than a screen shows. */
export const initialCardCount = 6

/** Largest number of entries in the cache. It is enough for several screens of every open list. */
const maxEntries = 500

/**
 * Cache of complete entries. Lists contain only outlines, and each card gets its entry from here with `useDiary`. So a change
 * shows on all cards of an entry, whatever list they are in.
 */
class DiaryCache extends Notifier<Diaries> {
  /** Number of the latest request for each entry. Results of earlier requests, or from before a change, are out of date. */
  readonly #requests = new Map<string, number>()
  #requestCount = 0
  #wanted = new Set<string>()

  build(): Diaries {
    const tables = [diaryPiece, diaryMediaTable, diaryComment, diaryPieceTagRel]
    refreshOnChange(this.ref, tables, ({ diaries }) => {
      const changedIds = diaries?.filter((id) => this.state.has(id)) ?? [...this.state.keys()]
      return changedIds.length > 0 ? this.#load(changedIds) : Promise.resolve()
    })
    return new Map()
  }

  /** Loads entries that aren't in the cache. All calls in the same tick share one request. */
  request(ids: readonly string[]): void {
    const missing = ids.filter((id) => !this.state.has(id) && !this.#requests.has(id))
    if (missing.length === 0) return
    if (this.#wanted.size === 0) queueMicrotask(() => void this.#loadWanted())
    for (const id of missing) this.#wanted.add(id)
  }

  /**
   * Resolves when these entries are in the cache, so that a list can appear with its first cards. After an error it resolves
   * too.
   */
  async preload(ids: readonly string[]): Promise<void> {
    const missing = ids.filter((id) => !this.state.has(id))
    if (missing.length > 0) await this.#load(missing).catch((error) => BugHelper.report(error))
  }

  /**
   * Loads an entry again and resolves when its cards show the new version. A page that covers the cards can then close without
   * a visible jump.
   */
  async refresh(id: string): Promise<void> {
    if (this.state.has(id)) await this.#load([id]).catch((error) => BugHelper.report(error))
  }

  /** Shows this version of an entry on all its cards. */
  put(diary: Diary): void {
    this.#requests.delete(diary.id)
    this.#show([diary])
  }

  /**
   * Changes only the given columns of an entry. The change shows at once, and if it can't be saved, it is undone with a
   * message. When a checkbox in the text is ticked, `readText` is the text in which that happened. If the stored text is a
   * different one by now, nothing is changed.
   */
  async change(diary: Diary, changes: DiaryChanges, readText?: string): Promise<void> {
    const before = this.state.get(diary.id) ?? diary
    const shown = { ...before, ...changes }
    this.put(shown)
    try {
      const changed = await core.diaryPieceDao.changeDiary(diary.id, changes, readText)
      if (changed) this.put(changed)
      else await this.#load([diary.id])
    } catch (error) {
      if (this.state.get(diary.id) === shown) this.put(before)
      ToastHelper.showToast(S.saveFailed(localizedErrorText(error)))
    }
  }

  async #loadWanted(): Promise<void> {
    const ids = [...this.#wanted]
    this.#wanted = new Set()
    await this.#load(ids).catch((error) => BugHelper.report(error))
  }

  async #load(ids: readonly string[]): Promise<void> {
    const request = ++this.#requestCount
    for (const id of ids) this.#requests.set(id, request)
    try {
      const diaries = await core.diaryPieceDao.queryDiariesByIds(ids)
      const current = new Set(ids.filter((id) => this.#requests.get(id) === request))
      this.#show(
        diaries.filter(({ id }) => current.has(id)),
        current,
      )
    } finally {
      for (const id of ids) if (this.#requests.get(id) === request) this.#requests.delete(id)
    }
  }

  /** Removes requested entries from the cache that the core hasn't found, because they have been deleted. */
  #show(diaries: readonly Diary[], requestedIds: ReadonlySet<string> = new Set()): void {
    const next = new Map([...this.state].filter(([id]) => !requestedIds.has(id)))
    for (const diary of diaries) {
      next.delete(diary.id)
      next.set(diary.id, diary)
    }
    for (const id of next.keys()) {
      if (next.size <= maxEntries) break
      next.delete(id)
    }
    this.state = next
  }
}

export const diaryCacheProvider = notifierProvider('diaryCacheProvider', () => new DiaryCache())
