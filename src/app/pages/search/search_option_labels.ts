import type { DisplayType } from '#common/records/search/search_info.ts'
import { S } from '#common/texts/s.ts'
import type { DayMs } from '#common/time/day_ms.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

export const displayTypeTitles = (): Readonly<Record<DisplayType, string>> => ({
  eventAndImage: S.textAndImage,
  justEvent: S.justText,
  justImage: S.justImage,
})

/** Returns the day as text, or `open` if this end of the period isn't set. */
export const periodEndLabel = (day: DayMs | 0, open: string): string =>
  day === 0 ? open : TimeHelper.formatYMD(day)
