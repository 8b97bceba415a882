import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'

/** Whether the calendar on the home page is open. */
class CalendarVisible extends Notifier<boolean> {
  build(): boolean {
    return false
  }

  setVisible(): void {
    this.state = true
  }

  setInvisible(): void {
    this.state = false
  }
}

export const calendarVisibleProvider = notifierProvider(
  'calendarVisibleProvider',
  () => new CalendarVisible(),
)
