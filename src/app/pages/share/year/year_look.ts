import type { SharedDays } from '#common/records/entries/shared_days.ts'
import { VomoEmoji, VomoMapleEmoji } from '#common/records/moods/vomo_emoji.ts'
import type { CalendarCellStyle } from '#common/records/preferences/secondary_config.ts'
import type { Tag } from '#common/records/tags/tag.ts'
import { S } from '#common/texts/s.ts'
import { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** The months stand in three columns, in four, or as the columns of one table of days; or there are only the moods. */
export const yearLayouts = ['3×4', '4×3', '12×31', 'balls'] as const
export type YearLayout = (typeof yearLayouts)[number]

/** The entries that its pictures are made of. */
export const daysOf = ({ year, tags }: YearLook): SharedDays => ({
  first: DayMs.of(year, 1, 1),
  last: DayMs.of(year, 12, 31),
  tagIds: tags.map(({ id }) => id),
  newestFirst: tags.length > 0,
})

const [green, maple] = [Object.values(VomoEmoji), Object.values(VomoMapleEmoji)]

/** The moods that are strewn behind the year. */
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

/** What the person has chosen for one picture. The next one begins anew. */
export interface YearLook {
  readonly year: number
  /** Only entries with one of these are shown; without any, all are. */
  readonly tags: readonly Tag[]
  readonly style: CalendarCellStyle
  readonly watermark: WatermarkType
  readonly hasBalls: boolean
}

/** From October on one looks back at the year that is ending, and then for nine months longer. */
export function yearToLookBackAt(today = TimeHelper.getUtcDate()): number {
  return DayMs.month(today) >= 10 ? DayMs.year(today) : DayMs.year(today) - 1
}
