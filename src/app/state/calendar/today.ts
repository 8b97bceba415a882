import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** The current day. It changes at midnight, or when the computer's time zone changes. */
class Today extends Notifier<CalendarDay> {
  build(): CalendarDay {
    const clock = setInterval(() => {
      this.state = TimeHelper.getUtcDate()
    }, 20_000)
    this.ref.onDispose(() => clearInterval(clock))
    return TimeHelper.getUtcDate()
  }
}

export const todayProvider = notifierProvider('todayProvider', () => new Today())
