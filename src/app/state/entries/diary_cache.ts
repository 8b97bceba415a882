import { BugHelper } from '#app/bridge/bug_helper.ts'
import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { refreshOnChange } from '#app/state/refresh_on_change.ts'
import { errorText } from '#common/errors/error_text.ts'
import type { Diary, DiaryChanges } from '#common/records/entries/diary.ts'
import { diaryComment } from '#common/tables/diary_comment.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { diaryPiece } from '#common/tables/diary_piece.ts'
import { diaryPieceTagRel } from '#common/tables/diary_piece_tag_rel.ts'
import { S } from '#common/texts/s.ts'

type Diaries = ReadonlyMap<string, Diary>

/** More cards than one sees without scrolling: a list comes with so many. */
export const initialCardCount = 6

/** Several screens around every list that is open. */
const mostKept = 500

/**
 * The whole entries that the page has at hand, each once. Lists hold outlines; whatever draws an entry takes it from
 * here by `useDiary`, so that a change shows on every card of it, in whichever list.
 */
class KnownDiaries extends Notifier<Diaries> {
  /** The latest question for each entry: an answer to an earlier one, or from before a change, is out of date. */
  readonly #questions = new Map<string, number>()
  #count = 0
  #wanted = new Set<string>()

  build(): Diaries {
    const tables = [diaryPiece, diaryMediaTable, diaryComment, diaryPieceTagRel]
    refreshOnChange(this.ref, tables, ({ diaries }) => {
      const concerned = diaries?.filter((id) => this.state.has(id)) ?? [...this.state.keys()]
      return concerned.length > 0 ? this.#load(concerned) : Promise.resolve()
    })
    return new Map()
  }

  /** Loads what is not here yet: all that is wanted in one go by one call. */
  want(ids: readonly string[]): void {
    const missing = ids.filter((id) => !this.state.has(id) && !this.#questions.has(id))
    if (missing.length === 0) return
    if (this.#wanted.size === 0) queueMicrotask(() => void this.#loadWanted())
    for (const id of missing) this.#wanted.add(id)
  }

  /** Waits until these are here, so that a list can come with its first cards. It does without what can't be loaded. */
  async prepare(ids: readonly string[]): Promise<void> {
    const missing = ids.filter((id) => !this.state.has(id))
    if (missing.length > 0) await this.#load(missing).catch((error) => BugHelper.report(error))
  }

  /** Waits until its cards show what was written to an entry: what covers them can go then, and nothing jumps. */
  async renew(id: string): Promise<void> {
    if (this.state.has(id)) await this.#load([id]).catch((error) => BugHelper.report(error))
  }

  /** Shows an entry as it is now, everywhere. */
  put(diary: Diary): void {
    this.#questions.delete(diary.id)
    this.#show([diary])
  }

  /**
   * Changes an entry where it stands: it shows at once, and only these columns are written. What can't be written is
   * taken back, with a message. A tick in the text names the text that it was made in: written meanwhile, that stays.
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
      ToastHelper.showToast(S.saveFailed(errorText(error)))
    }
  }

  async #loadWanted(): Promise<void> {
    const ids = [...this.#wanted]
    this.#wanted = new Set()
    await this.#load(ids).catch((error) => BugHelper.report(error))
  }

  async #load(ids: readonly string[]): Promise<void> {
    const question = ++this.#count
    for (const id of ids) this.#questions.set(id, question)
    try {
      const diaries = await core.diaryPieceDao.queryDiariesByIds(ids)
      const answered = new Set(ids.filter((id) => this.#questions.get(id) === question))
      this.#show(
        diaries.filter(({ id }) => answered.has(id)),
        answered,
      )
    } finally {
      for (const id of ids) if (this.#questions.get(id) === question) this.#questions.delete(id)
    }
  }

  /** What was asked for and has no answer is deleted. */
  #show(diaries: readonly Diary[], asked: ReadonlySet<string> = new Set()): void {
    const next = new Map([...this.state].filter(([id]) => !asked.has(id)))
    for (const diary of diaries) {
      next.delete(diary.id)
      next.set(diary.id, diary)
    }
    for (const id of next.keys()) {
      if (next.size <= mostKept) break
      next.delete(id)
    }
    this.state = next
  }
}

export const diaryCacheProvider = notifierProvider('diaryCacheProvider', () => new KnownDiaries())
