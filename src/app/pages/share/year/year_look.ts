import type { CalendarToShareQuery } from '#common/records/entries/calendar_to_share_query.ts'
import { VomoEmoji, VomoMapleEmoji } from '#common/records/moods/mood_image_paths.ts'
import type { CalendarCellStyle } from '#common/records/preferences/calendar_and_editor_preferences.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/**
 * Layouts for the picture of a year: months in three columns, months in four columns, one table with a column for each month,
 * or mood balls.
 */
export const yearLayouts = ['3×4', '4×3', '12×31', 'balls'] as const
export type YearLayout = (typeof yearLayouts)[number]

/** Returns the query for the entries that the picture of a year shows. */
export const sharedDaysOf = ({ year, tags }: YearLook): CalendarToShareQuery => ({
  first: CalendarDay.of(year, 1, 1),
  last: CalendarDay.of(year, 12, 31),
  tagIds: tags.map(({ id }) => id),
  newestFirst: tags.length > 0,
})

const [green, maple] = [Object.values(VomoEmoji), Object.values(VomoMapleEmoji)]

/** Mood icons that are scattered over the background of a year's picture, for each type of watermark. */
export const watermarks = {
  none: [],
  emojiVomo: green,
  emojiMaple: maple,
  emojiMixed: [...green, ...maple],
} as const satisfies Record<string, readonly string[]>

export type WatermarkType = keyof typeof watermarks

export const watermarkName = (type: WatermarkType): string =>
  ({
    none: S.watermarkNone,
    emojiVomo: S.watermarkCalvorinEmoji,
    emojiMaple: S.watermarkMapleEmoji,
    emojiMixed: S.watermarkMixedEmoji,
  })[type]

/** Settings for one picture of a year. The next picture begins with the defaults again. */
export interface YearLook {
  readonly year: number
  /** The picture shows only entries with one of these tags. An empty list matches all entries. */
  readonly tags: readonly Tag[]
  readonly style: CalendarCellStyle
  readonly watermark: WatermarkType
  readonly hasBalls: boolean
}

/** Returns the year that the shared picture shows at first: the current year from October on, otherwise the previous one. */
export function defaultYear(today = TimeHelper.getUtcDate()): number {
  return CalendarDay.month(today) >= 10 ? CalendarDay.year(today) : CalendarDay.year(today) - 1
}
