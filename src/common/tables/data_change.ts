import type { CalendarDay } from '#common/time/calendar_day.ts'

/** What a database transaction has changed. The change is reported after the commit. */
export interface DataChange {
  /** Names of the database tables that were written. */
  readonly tables: readonly string[]
  /** Ids of the entries whose rows, media, comments or tags were written, or null if there are too many to list. */
  readonly diaries: readonly string[] | null
  /** Days from which an entry was moved to another day, or removed. */
  readonly leftDays: readonly CalendarDay[]
}

/** Merges two reports about database changes into one. */
export function mergeDataChanges(a: DataChange, b: DataChange): DataChange {
  const both = <T>(one: readonly T[], other: readonly T[]) => [...new Set([...one, ...other])]
  return {
    tables: both(a.tables, b.tables),
    diaries: a.diaries && b.diaries && both(a.diaries, b.diaries),
    leftDays: both(a.leftDays, b.leftDays),
  }
}
