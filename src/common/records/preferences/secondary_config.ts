import { boolean, integer } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** What a calendar's cells show, in the order whose positions `calendar` stores. */
export const calendarCellStyles = [
  'none',
  'image',
  'mood',
  'imageOrMood',
  'moodOrImage',
  'heatmapWordCount',
  'heatmapDiaryCount',
] as const
export type CalendarCellStyle = (typeof calendarCellStyles)[number]

/** In the order whose positions `fullCalendar` stores. */
export const calendarStyles = ['calendar', 'heatmap'] as const
export type CalendarStyle = (typeof calendarStyles)[number]

/** How the person likes the calendar and the editor's page. */
export const SecondaryConfig = record('SecondaryConfig', {
  /** A position in `calendarCellStyles`. */
  calendar: integer().default(0),
  /** A position in `calendarStyles`. */
  fullCalendar: integer().default(0),
  comment: integer().default(0), // kept as an earlier version left it
  /** The calendar counts the entries of the chosen tag only. */
  tagCalendar: boolean().default(false),
  showDateWhenHasImageOrMood: boolean().default(false),
  articleIndent: boolean().default(false),
  editWidthSameWithCard: boolean().default(false),
  /** 1 is Monday, 7 Sunday. */
  startDayOfWeek: integer().default(7),
})

export type SecondaryConfig = ReturnType<typeof SecondaryConfig.of>
