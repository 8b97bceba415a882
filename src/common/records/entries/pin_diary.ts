import { integer, listOf, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import type { Instant } from '#common/time/instant.ts'

/** An entry that is pinned to the top of the list on the home page. */
export const PinDiary = record('PinDiary', {
  diaryId: text(),
  /** Number of pinned entries at the moment when this one was pinned, including this one. The app doesn't use this value. */
  position: integer(),
  /** Time at which the entry was pinned. The entry that was pinned last is shown first. */
  pinTime: integer<Instant>(),
})

export type PinDiary = ReturnType<typeof PinDiary.of>

export const PinDiaries = record('PinDiaries', { diaries: listOf(PinDiary).default([]) })

export type PinDiaries = ReturnType<typeof PinDiaries.of>
