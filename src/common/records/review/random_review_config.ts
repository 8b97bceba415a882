import { boolean, integer, listOf, oneOf } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { Tag } from '#common/records/tags/tag.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import type { Instant } from '#common/time/instant.ts'

/** Settings that say from which entries the random review chooses some. */
export const RandomReviewConfigEntity = record('RandomReviewConfigEntity', {
  /** What the random review shows of an entry: only its images for `justImage`, the whole entry for the other values. */
  displayType: oneOf(['eventAndImage', 'justImage', 'justEvent']).default('eventAndImage'),
  /** Tags by which entries are selected, each with the child tags that it had when the user chose it. */
  tags: listOf(Tag).default([]),
  /** Whether an entry needs only one of the tags. Otherwise it must have all of them. */
  tagOr: boolean().default(false),
  showBlurDiary: boolean().default(false),
  tagRelation: oneOf(['and', 'or', 'not']).default('and'), // unused, keeps what an older app version has stored
  /**
   * First day from which entries are chosen; `endDate` is the last one. 0 means no limit, and an instant stands for its day.
   */
  startDate: integer<CalendarDay | Instant | 0>().default(0),
  endDate: integer<CalendarDay | Instant | 0>().default(0),
})

export type RandomReviewConfigEntity = ReturnType<typeof RandomReviewConfigEntity.of>
