/*
 * Keeps the intervals for automatic sync in one table, from which both the plain numbers and their
 * names are derived, so no interval can lack a name.
 */
import { S } from '#common/texts/s.ts'

const minute = 60_000
const hour = 60 * minute

const choices = [
  [minute, 'perMinute'],
  [5 * minute, 'perFiveMinutes'],
  [10 * minute, 'perTenMinutes'],
  [15 * minute, 'perFifteenMinutes'],
  [30 * minute, 'perThirtyMinutes'],
  [hour, 'perHour'],
  [2 * hour, 'perTwoHours'],
  [3 * hour, 'perThreeHours'],
  [4 * hour, 'perFourHours'],
  [5 * hour, 'perFiveHours'],
  [6 * hour, 'perSixHours'],
  [12 * hour, 'perTwelveHours'],
  [24 * hour, 'perTwentyFourHours'],
] as const

/** How often the diary may sync by itself, in milliseconds. */
export const VomoSync = {
  intervals: choices.map(([interval]): number => interval),

  // Looks the names up in `S` on each call, not once when the module loads.
  intervalName: (): ReadonlyMap<number, string> =>
    new Map(choices.map(([interval, name]) => [interval, S[name]])),
}
