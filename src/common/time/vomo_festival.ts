import { CalendarDay } from './calendar_day.ts'
import { aDay } from './durations.ts'
import { TimeHelper } from './time_helper.ts'

const chineseCalendar = new Intl.DateTimeFormat('en-u-ca-chinese', {
  month: 'numeric',
  day: 'numeric',
  timeZone: 'UTC',
})

/**
 * First day, name and length of the months of the Chinese calendar that Chromium, WebKit and Node.js begin on a wrong day. The
 * new moon of most of them is only minutes from midnight in Beijing.
 */
const misplacedMonths: readonly (readonly [start: CalendarDay, month: string, length: number])[] = [
  [CalendarDay.of(1954, 2, 3), '1', 30],
  [CalendarDay.of(1955, 2, 22), '2', 30],
  [CalendarDay.of(1987, 7, 26), '6bis', 29],
  [CalendarDay.of(1987, 8, 24), '7', 30],
  [CalendarDay.of(1999, 1, 17), '12', 30],
  [CalendarDay.of(2012, 8, 17), '7', 30],
  [CalendarDay.of(2018, 10, 9), '9', 30],
  [CalendarDay.of(2018, 11, 8), '10', 29],
  [CalendarDay.of(2027, 2, 6), '1', 30],
  [CalendarDay.of(2030, 1, 4), '12', 30],
  [CalendarDay.of(2030, 2, 3), '1', 29],
  [CalendarDay.of(2070, 3, 12), '2', 30],
]

/**
 * Returns month and day of a date in the Chinese calendar, such as "1/15". A leap month reads "6bis/15" and has no festivals.
 */
function lunarDate(day: CalendarDay): string {
  for (const [start, month, length] of misplacedMonths) {
    const index = (day - start) / aDay
    if (index >= 0 && index < length) return `${month}/${index + 1}`
  }
  return chineseCalendar.format(day)
}

/**
 * Whether a day is the last one of the Chinese year. The last month has 29 or 30 days, so this day is recognized by the new
 * year's day that follows.
 */
const isNewYearsEve = (day: CalendarDay): boolean => lunarDate(CalendarDay.addDays(day, 1)) === '1/1'

const lunarFestivals: Readonly<Record<string, string>> = {
  '1/1': '🏮',
  '1/2': '🏮',
  '1/3': '🏮',
  '1/4': '🏮',
  '1/5': '🏮',
  '1/15': '🏮',
  '2/2': '🐲',
  '5/5': '🐲',
  '7/7': '❤️',
  '8/15': '🥮',
  '9/9': '🌼',
}

const solarFestivals: Readonly<Record<string, string>> = {
  '02-14': '🌹',
  '03-08': '👩',
  '03-12': '🌲',
  '03-23': '🐶',
  '04-01': '🤡',
  '06-01': '🍬',
  '08-08': '🐱',
  // Emoji of a teacher. It is written as codes, because the character that joins the woman and the school is invisible.
  '09-10': '\u{1F469}\u{1F3FB}\u200D\u{1F3EB}',
  '10-01': '🇨🇳',
  '10-31': '🎃',
  '11-01': '🎃',
  '12-24': '🍎',
  '12-25': '🎄',
}

const monthAndDay = (day: CalendarDay): string => new Date(day).toISOString().slice(-19, -14)

/**
 * Finds the emoji for entries that are written on a festival or on the user's birthday. On any other day it is an empty string.
 */
export const VomoFestival = {
  /** Returns the emoji for today's festival or for the user's birthday. `birthday` is 0 if it is unknown. */
  festival(birthday: CalendarDay): string {
    const today = TimeHelper.getUtcDate()
    return VomoFestival.birthdayText(today, birthday) || VomoFestival.festivalText(today)
  },

  chineseFestivalText: (day: CalendarDay): string =>
    lunarFestivals[lunarDate(day)] ?? (isNewYearsEve(day) ? '🧨' : ''),

  festivalText(day: CalendarDay): string {
    const isLanternEvening = day === CalendarDay.of(2023, 2, 5)
    return (
      VomoFestival.chineseFestivalText(day) ||
      (isLanternEvening ? '🏮' : (solarFestivals[monthAndDay(day)] ?? ''))
    )
  },

  /**
   * Returns the birthday emoji if the day is the user's birthday, or else an empty string. The birthday counts in the usual and
   * in the Chinese calendar.
   */
  birthdayText(day: CalendarDay, birthday: CalendarDay): string {
    if (birthday === 0) return ''
    return TimeHelper.isSameMD(birthday, day) || lunarDate(birthday) === lunarDate(day) ? '🎂' : ''
  },

  isBirthday: (festival: string): boolean => festival === '🎂',

  get isChristmas(): boolean {
    return ['12-24', '12-25'].includes(monthAndDay(TimeHelper.getUtcDate()))
  },

  /**
   * Whether the app shows fireworks today: from the eve of the Chinese new year to its fifth day, and on the Lantern Festival.
   */
  get firework(): boolean {
    return ['🏮', '🧨'].includes(VomoFestival.chineseFestivalText(TimeHelper.getUtcDate()))
  },
}
