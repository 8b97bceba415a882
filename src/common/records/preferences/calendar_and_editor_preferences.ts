import { boolean, integer } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'

/** What the cells of a calendar can show. The preference `calendar` stores a position in this list. */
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

/** Styles of a calendar: normal, or as a heat map. The preference `fullCalendar` stores a position in this list. */
export const calendarStyles = ['calendar', 'heatmap'] as const
export type CalendarStyle = (typeof calendarStyles)[number]

/** Preferences for the calendar and the editor. */
export const SecondaryConfig = record('SecondaryConfig', {
  /** What the cells of the calendar show, as a position in `calendarCellStyles`. */
  calendar: integer().default(0),
  /** Style of the calendar, as a position in `calendarStyles`. */
  fullCalendar: integer().default(0),
  comment: integer().default(0), // unused, keeps what an older app version has stored
  /** Whether the calendar only takes entries with the selected tag into account. */
  tagCalendar: boolean().default(false),
  showDateWhenHasImageOrMood: boolean().default(false),
  articleIndent: boolean().default(false),
  editWidthSameWithCard: boolean().default(false),
  /** First day of the week in calendars: 1 is Monday, 7 is Sunday. */
  startDayOfWeek: integer().default(7),
})

export type SecondaryConfig = ReturnType<typeof SecondaryConfig.of>
