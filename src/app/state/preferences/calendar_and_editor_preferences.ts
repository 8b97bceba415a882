/*
 * Holds a preference record in which two style choices are stored as numbers. Their methods look
 * up the position of a style name and pass it to `change`.
 */
import { notifierProvider } from '#app/providers/provider.ts'
import { SettingRecordNotifier } from '#app/state/setting_record_notifier.ts'
import {
  type CalendarCellStyle,
  type CalendarStyle,
  calendarCellStyles,
  calendarStyles,
} from '#common/records/preferences/calendar_and_editor_preferences.ts'

/** Preferences for the calendar and the editor. Fields that don't store a choice are changed by `change`. */
class SecondaryConfigState extends SettingRecordNotifier<'secondary_config'> {
  constructor() {
    super('secondary_config')
  }

  calendarCellStyle(style: CalendarCellStyle): void {
    // Stores the position, so the third style becomes 2. Reordering `calendarCellStyles` would
    // give numbers already stored another meaning.
    this.change('calendar', calendarCellStyles.indexOf(style))
  }

  calendarStyle(style: CalendarStyle): void {
    this.change('fullCalendar', calendarStyles.indexOf(style))
  }
}

export const secondaryConfigStateProvider = notifierProvider(
  'secondaryConfigStateProvider',
  () => new SecondaryConfigState(),
  { autoDispose: true },
)
