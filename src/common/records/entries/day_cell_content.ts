import type { CalendarCellStyle } from '#common/records/preferences/secondary_config.ts'
import type { DiaryCount } from './diary_count.ts'

/** What stands for a day in a calendar. */
export type DayCellContent = { readonly image: string } | { readonly mood: string } | null

/** The picture or the mood that a style of calendar shows of a day, if it has any. */
export function dayCellContent(day: DiaryCount | undefined, style: CalendarCellStyle): DayCellContent {
  const image = day?.image ? { image: day.image } : null
  const mood = day?.emoji ? { mood: day.emoji } : null
  const faces: Record<CalendarCellStyle, DayCellContent> = {
    none: null,
    heatmapWordCount: null,
    heatmapDiaryCount: null,
    image,
    mood,
    imageOrMood: image ?? mood,
    moodOrImage: mood ?? image,
  }
  return faces[style]
}

const levels = {
  heatmapWordCount: ({ wordCount }: DiaryCount) => [1, 101, 501].filter((least) => wordCount >= least).length,
  heatmapDiaryCount: ({ count }: DiaryCount) => [1, 2, 4].filter((least) => count >= least).length,
}

/** How warm a day is in a style that shows just that, from 0 to 3; null in any other style. */
export function heatOf(day: DiaryCount | undefined, style: CalendarCellStyle): number | null {
  if (style !== 'heatmapWordCount' && style !== 'heatmapDiaryCount') return null
  return day ? levels[style](day) : 0
}
