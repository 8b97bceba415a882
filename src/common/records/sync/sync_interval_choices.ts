/*
 * Pairs the length of each sync interval with the key of its name, so that the choices and their
 * labels come from one list and can't diverge.
 */
import { S } from '#common/texts/s.ts'
import { aMinute, anHour } from '#common/time/durations.ts'

/**
 * `as const` keeps the names as literal types, with which `S[name]` is type-checked.
 */
const intervalOptions = [
  [aMinute, 'perMinute'],
  [5 * aMinute, 'perFiveMinutes'],
  [10 * aMinute, 'perTenMinutes'],
  [15 * aMinute, 'perFifteenMinutes'],
  [30 * aMinute, 'perThirtyMinutes'],
  [anHour, 'perHour'],
  [2 * anHour, 'perTwoHours'],
  [3 * anHour, 'perThreeHours'],
  [4 * anHour, 'perFourHours'],
  [5 * anHour, 'perFiveHours'],
  [6 * anHour, 'perSixHours'],
  [12 * anHour, 'perTwelveHours'],
  [24 * anHour, 'perTwentyFourHours'],
] as const

/** Intervals among which the user can choose for automatic syncs, in ms. */
export const VomoSync = {
  intervals: intervalOptions.map(([interval]): number => interval),

  // A function, so that the names are read from `S` at each call and not once at import.
  intervalName: (): ReadonlyMap<number, string> =>
    new Map(intervalOptions.map(([interval, name]) => [interval, S[name]])),
}
