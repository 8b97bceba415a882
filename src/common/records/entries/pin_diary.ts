import { integer, listOf, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import type { Millis } from '#common/time/millis.ts'

/** An entry that stays on top of the home list. */
export const PinDiary = record('PinDiary', {
  diaryId: text(),
  /** How many were pinned, this one included; nothing goes by it. */
  position: integer(),
  /** The latest comes first. */
  pinTime: integer<Millis>(),
})

export type PinDiary = ReturnType<typeof PinDiary.of>

export const PinDiaries = record('PinDiaries', { diaries: listOf(PinDiary).default([]) })

export type PinDiaries = ReturnType<typeof PinDiaries.of>
