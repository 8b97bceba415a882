import type { CalendarDay } from '#common/time/calendar_day.ts'

/** What a transaction has written. Reported after its commit. */
export interface DataChange {
  /** Names of the tables in the database. */
  readonly tables: readonly string[]
  /** Ids of the entries whose rows, media, comments or tags were written, or null if there are too many to list. */
  readonly diaries: readonly string[] | null
  /** Days from which an entry was moved or removed. */
  readonly leftDays: readonly CalendarDay[]
}

/** Returns both changes as one. */
export function mergeDataChanges(a: DataChange, b: DataChange): DataChange {
  const both = <T>(one: readonly T[], other: readonly T[]) => [...new Set([...one, ...other])]
  return {
    tables: both(a.tables, b.tables),
    diaries: a.diaries && b.diaries && both(a.diaries, b.diaries),
    leftDays: both(a.leftDays, b.leftDays),
  }
}
