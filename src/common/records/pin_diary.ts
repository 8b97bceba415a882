import type { Millis } from '../time/millis.ts'
import { integer, listOf, text } from './field.ts'
import { record } from './record.ts'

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
