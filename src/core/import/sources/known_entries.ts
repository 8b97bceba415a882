import { group } from '#common/collections/group.ts'
import { deltaToMd } from '#common/markdown/delta_to_md.ts'
import { markdownToQuillDelta } from '#common/markdown/markdown_to_quill_delta.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { newBreath } from '#core/jobs/breath.ts'

/** What an export says of a body, whatever had no words in it. */
const wordsOf = (body: string) => {
  const delta = markdownToQuillDelta(deltaToMd(body, () => ''))
  const text = delta.ops.map(({ insert }) => (typeof insert === 'string' ? insert : ''))
  return text.join('').replace(/\s+/g, ' ').trim()
}

/**
 * Finds entries of the diary by their minute and words. An exported text doesn't tell ids, and an export that comes back
 * into its own diary doubles nothing.
 */
export class KnownEntries {
  readonly #db: AppDb
  /** Exported ones come day by day. Thousands share a minute where notes without a date were taken in. */
  #day: DayMs | undefined
  #byMinute = new Map<string, Diary[]>()
  readonly #idsByWords = new Map<string, ReadonlyMap<string, string>>()
  readonly #breath = newBreath()

  constructor(db: AppDb) {
    this.#db = db
  }

  async idOf(time: Millis, body: string): Promise<string | undefined> {
    const day = DayMs.ofInstant(time)
    if (day !== this.#day) {
      this.#day = day
      this.#byMinute = group(this.#db.diaryPieceDao.queryDiariesByDate(day), minuteOf)
      this.#idsByWords.clear()
    }
    const minute = minuteOf({ time })
    const entries = this.#byMinute.get(minute)
    if (!entries) return undefined
    const ids = this.#idsByWords.get(minute) ?? (await this.#idsOf(entries))
    this.#idsByWords.set(minute, ids)
    return ids.get(wordsOf(body))
  }

  async #idsOf(entries: readonly Diary[]): Promise<ReadonlyMap<string, string>> {
    const ids = new Map<string, string>()
    // The first one of several counts.
    for (const { id, event } of entries.toReversed()) {
      ids.set(wordsOf(event), id)
      await this.#breath()
    }
    return ids
  }
}

const minuteOf = ({ time }: Pick<Diary, 'time'>) => TimeHelper.formatTime(time)
