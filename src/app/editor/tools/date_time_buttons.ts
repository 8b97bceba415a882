/*
 * Two toolbar buttons that replace the selected text with the current date or time in square
 * brackets. The clock is read inside the tap handlers, so each tap inserts the moment of that tap,
 * not of loading the module.
 */
import { CalendarBlankIcon } from '@phosphor-icons/react/CalendarBlank'
import { ClockIcon } from '@phosphor-icons/react/Clock'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { now } from '#common/time/clock.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { EditButton } from './edit_button.ts'

export const dateButton: EditButton = {
  id: 'date',
  icon: CalendarBlankIcon,
  label: () => S.editorDate,
  onTap: ({ editor }) =>
    editor.selected.replace(`[${TimeHelper.formatShortDate(CalendarDay.ofInstant(now()))}]`),
}

export const timeButton: EditButton = {
  id: 'time',
  icon: ClockIcon,
  label: () => S.editorTime,
  onTap: ({ editor }) => editor.selected.replace(`[${TimeHelper.formatTime(now())}]`),
}
