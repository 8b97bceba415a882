import { integer, listOf, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import type { Instant } from '#common/time/instant.ts'

/** An entry that is pinned to the top of the home list. */
export const PinDiary = record('PinDiary', {
  diaryId: text(),
  /** Number of pinned entries when this one was pinned, including it. Nothing depends on it. */
  position: integer(),
  /** When the entry was pinned. The one that was pinned last is shown first. */
  pinTime: integer<Instant>(),
})

export type PinDiary = ReturnType<typeof PinDiary.of>

export const PinDiaries = record('PinDiaries', { diaries: listOf(PinDiary).default([]) })

export type PinDiaries = ReturnType<typeof PinDiaries.of>
