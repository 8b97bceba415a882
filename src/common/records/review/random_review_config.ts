import { boolean, integer, listOf, oneOf } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { Tag } from '#common/records/tags/tag.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import type { Millis } from '#common/time/millis.ts'

/** Out of which entries the deck of old days is dealt. */
export const RandomReviewConfigEntity = record('RandomReviewConfigEntity', {
  /** Pictures alone, or else whole entries. */
  displayType: oneOf(['eventAndImage', 'justImage', 'justEvent']).default('eventAndImage'),
  /** With those below them, as it was when they were chosen. */
  tags: listOf(Tag).default([]),
  /** A single tag is enough, or else an entry has them all. */
  tagOr: boolean().default(false),
  showBlurDiary: boolean().default(false),
  tagRelation: oneOf(['and', 'or', 'not']).default('and'), // kept as an earlier version left it
  /** Both days belong to it; 0 leaves an end open. An instant stands for its day. */
  startDate: integer<DayMs | Millis | 0>().default(0),
  endDate: integer<DayMs | Millis | 0>().default(0),
})

export type RandomReviewConfigEntity = ReturnType<typeof RandomReviewConfigEntity.of>
