import type { Choice } from '#app/widgets/rows/single_choice_section.tsx'
import type { CalendarCellStyle } from '#common/records/preferences/calendar_and_editor_preferences.ts'
import { S } from '#common/texts/s.ts'

/** Returns the choices for what the days of the calendar show, such as pictures or moods. */
export const cellStyleChoices = (): readonly Choice<CalendarCellStyle>[] => [
  { value: 'none', title: S.defaultOption },
  ...pictureStyleChoices(),
]

/** Returns the choices for what the days of the calendar show, without the plain style that has neither pictures nor moods. */
export const pictureStyleChoices = (): readonly Choice<CalendarCellStyle>[] => [
  { value: 'imageOrMood', title: S.calendarStyleImageOrMood, subtitle: S.calendarStylePreferImage },
  { value: 'moodOrImage', title: S.calendarStyleMoodOrImage, subtitle: S.calendarStylePreferMood },
  { value: 'image', title: S.calendarStyleImageOnly },
  { value: 'mood', title: S.calendarStyleMoodOnly },
]
