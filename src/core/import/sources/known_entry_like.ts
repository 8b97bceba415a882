import { deltaToMd } from '#common/markdown/delta_to_md.ts'
import { markdownToQuillDelta } from '#common/markdown/markdown_to_quill_delta.ts'
import { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { AppDb } from '#core/db/app_db.ts'

/** What an export says of a body, whatever had no words in it. */
const wordsOf = (body: string) => {
  const delta = markdownToQuillDelta(deltaToMd(body, () => ''))
  const text = delta.ops.map(({ insert }) => (typeof insert === 'string' ? insert : ''))
  return text.join('').replace(/\s+/g, ' ').trim()
}

/**
 * The entry with these words on the same day and minute. An exported text doesn't tell ids, and an export that comes back
 * into its own diary doubles nothing.
 */
export function knownEntryLike(db: AppDb, time: Millis, body: string): string | undefined {
  const words = wordsOf(body)
  const isLike = (event: string, other: Millis) =>
    TimeHelper.formatTime(other) === TimeHelper.formatTime(time) && wordsOf(event) === words
  const day = db.diaryPieceDao.queryDiariesByDate(DayMs.ofInstant(time))
  return day.find((diary) => isLike(diary.event, diary.time))?.id
}
