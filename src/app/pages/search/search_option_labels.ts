import type { DisplayType } from '#common/records/search/search_info.ts'
import { S } from '#common/texts/s.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

export const displayTypeTitles = (): Readonly<Record<DisplayType, string>> => ({
  eventAndImage: S.textAndImage,
  justEvent: S.justText,
  justImage: S.justImage,
})

/** Returns the first or last day of a search period as text, or the text `open` if that day isn't set. */
export const periodEndLabel = (day: CalendarDay | 0, open: string): string =>
  day === 0 ? open : TimeHelper.formatYMD(day)
