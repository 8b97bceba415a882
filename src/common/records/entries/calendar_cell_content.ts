import type { CalendarCellStyle } from '#common/records/preferences/calendar_and_editor_preferences.ts'
import type { DiaryCount } from './day_summary.ts'

/** What a calendar shows in the cell of a day: an image, a mood, or nothing. */
type DayCellContent = { readonly image: string } | { readonly mood: string } | null

/**
 * Returns the image or mood that a calendar shows in the cell of a day, or null. The calendar's style says which of them it
 * shows.
 */
export function calendarCellContent(day: DiaryCount | undefined, style: CalendarCellStyle): DayCellContent {
  const image = day?.image ? { image: day.image } : null
  const mood = day?.emoji ? { mood: day.emoji } : null
  const contents: Record<CalendarCellStyle, DayCellContent> = {
    none: null,
    heatmapWordCount: null,
    heatmapDiaryCount: null,
    image,
    mood,
    imageOrMood: image ?? mood,
    moodOrImage: mood ?? image,
  }
  return contents[style]
}

const levels = {
  heatmapWordCount: ({ wordCount }: DiaryCount) =>
    [1, 101, 501].filter((threshold) => wordCount >= threshold).length,
  heatmapDiaryCount: ({ count }: DiaryCount) => [1, 2, 4].filter((threshold) => count >= threshold).length,
}

/** Returns how strongly a heat map colours a day, from 0 to 3, or null if the calendar's style isn't a heat map. */
export function heatMapLevel(day: DiaryCount | undefined, style: CalendarCellStyle): number | null {
  if (style !== 'heatmapWordCount' && style !== 'heatmapDiaryCount') return null
  return day ? levels[style](day) : 0
}
