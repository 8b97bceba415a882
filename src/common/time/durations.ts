/**
 * Lengths of a minute, an hour and a day in ms. A local day can be an hour shorter or longer, so add days with
 * `CalendarDay.addDays`.
 */
export const aMinute = 60_000
export const anHour = 60 * aMinute
export const aDay = 24 * anHour

/** Formats a duration in ms, such as "1:02:03.456". The number of hours can exceed 24, because the app may run for weeks. */
export const formatPreciseDuration = (milliseconds: number): string =>
  `${Math.floor(milliseconds / anHour)}${new Date(milliseconds).toISOString().slice(13, -1)}`
