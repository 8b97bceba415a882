/** In milliseconds. A local day can be an hour shorter or longer: `DayMs.addDays` goes by the calendar. */
export const aMinute = 60_000
export const anHour = 60 * aMinute
export const aDay = 24 * anHour

/** 1:02:03.456. Hours grow past a day, since a diary can stay open for weeks. */
export const durationText = (milliseconds: number): string =>
  `${Math.floor(milliseconds / anHour)}${new Date(milliseconds).toISOString().slice(13, -1)}`
