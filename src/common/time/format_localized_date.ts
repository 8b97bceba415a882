import { currentLanguage } from '#common/texts/language.ts'
import type { CalendarDay } from './calendar_day.ts'

const formats = {
  year: { year: 'numeric' },
  monthAndDay: { month: 'short', day: 'numeric' },
  compactDate: { year: 'numeric', month: 'numeric', day: 'numeric' },
  shortDate: { year: 'numeric', month: 'short', day: 'numeric' },
  yearAndMonth: { year: 'numeric', month: 'numeric' },
  month: { month: 'short' },
  monthOfYear: { year: 'numeric', month: 'long' },
  monthName: { month: 'long' },
  dayOfMonth: { day: 'numeric' },
  weekday: { weekday: 'short' },
  // Times use `hourCycle`. With `hour12`, each browser decides for itself whether five past midnight is 0:05, 12:05 or 24:05.
  time: { hour: '2-digit', minute: '2-digit', hourCycle: 'h23' },
  timeWithPeriod: { hour: 'numeric', minute: '2-digit', hourCycle: 'h12' },
} as const satisfies Record<string, Intl.DateTimeFormatOptions>

const formatters = new Map<string, Intl.DateTimeFormat>()

/** Formats a day, or a date from `toWallClock`, in the language of the app. */
export function formatLocalizedDate(format: keyof typeof formats, date: CalendarDay | Date): string {
  const language = currentLanguage()
  const key = `${language} ${format}`
  // Formatters for dates are kept, because creating one takes much longer than using it, and a timeline formats hundreds of
  // dates.
  let formatter = formatters.get(key)
  if (!formatter) {
    const locale = language === 'en' ? 'en-US' : 'zh-CN'
    formatter = new Intl.DateTimeFormat(locale, { ...formats[format], timeZone: 'UTC' })
    formatters.set(key, formatter)
  }
  return formatter.format(date)
}
