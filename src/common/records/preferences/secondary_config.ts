import { boolean, integer } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** What the cells of a calendar show. `calendar` stores a position in this list. */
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

/** `fullCalendar` stores a position in this list. */
export const calendarStyles = ['calendar', 'heatmap'] as const
export type CalendarStyle = (typeof calendarStyles)[number]

/** Preferences for the calendar and the editor. */
export const SecondaryConfig = record('SecondaryConfig', {
  /** A position in `calendarCellStyles`. */
  calendar: integer().default(0),
  /** A position in `calendarStyles`. */
  fullCalendar: integer().default(0),
  comment: integer().default(0), // unused, keeps what an older app version has stored
  /** Whether the calendar only counts entries with the selected tag. */
  tagCalendar: boolean().default(false),
  showDateWhenHasImageOrMood: boolean().default(false),
  articleIndent: boolean().default(false),
  editWidthSameWithCard: boolean().default(false),
  /** First day of the week: 1 is Monday, 7 Sunday. */
  startDayOfWeek: integer().default(7),
})

export type SecondaryConfig = ReturnType<typeof SecondaryConfig.of>
