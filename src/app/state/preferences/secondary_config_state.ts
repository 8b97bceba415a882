import { notifierProvider } from '#app/providers/provider.ts'
import { RecordNotifier } from '#app/state/record_notifier.ts'
import {
  type CalendarCellStyle,
  type CalendarStyle,
  calendarCellStyles,
  calendarStyles,
} from '#common/records/preferences/secondary_config.ts'

/** Preferences for the calendar and the editor. Fields that don't store a choice are changed by `change`. */
class SecondaryConfigState extends RecordNotifier<'secondary_config'> {
  constructor() {
    super('secondary_config')
  }

  calendarCellStyle(style: CalendarCellStyle): void {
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
