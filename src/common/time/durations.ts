/** In milliseconds. A local day can be an hour shorter or longer: `DayMs.addDays` goes by the calendar. */
export const aMinute = 60_000
export const anHour = 60 * aMinute
export const aDay = 24 * anHour
