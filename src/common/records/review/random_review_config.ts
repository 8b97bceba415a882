import { boolean, integer, listOf, oneOf } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { Tag } from '#common/records/tags/tag.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'

/** Selects the entries from which the random review takes some. */
export const RandomReviewConfigEntity = record('RandomReviewConfigEntity', {
  /** `justImage` shows only images. The other values show whole entries. */
  displayType: oneOf(['eventAndImage', 'justImage', 'justEvent']).default('eventAndImage'),
  /** Tags by which entries are selected, with the children that they had when the user chose them. */
  tags: listOf(Tag).default([]),
  /** Whether one of the tags is enough. Otherwise an entry must have all of them. */
  tagOr: boolean().default(false),
  showBlurDiary: boolean().default(false),
  tagRelation: oneOf(['and', 'or', 'not']).default('and'), // unused, keeps what an older app version has stored
  /** Both days are included; 0 leaves an end open. An instant stands for its day. */
  startDate: integer<CalendarDay | Instant | 0>().default(0),
  endDate: integer<CalendarDay | Instant | 0>().default(0),
})

export type RandomReviewConfigEntity = ReturnType<typeof RandomReviewConfigEntity.of>
