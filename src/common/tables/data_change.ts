import type { DayMs } from '#common/time/day_ms.ts'

/** What a piece of work has written, told after its commit. */
export interface DataChange {
  /** The tables, by their names in the file. */
  readonly tables: readonly string[]
  /** The entries whose rows, media, comments or tags were written; null where they are too many to name. */
  readonly diaries: readonly string[] | null
  /** The days from which an entry was moved or removed. */
  readonly leftDays: readonly DayMs[]
}

/** Both changes as one. */
export function mergeChanges(a: DataChange, b: DataChange): DataChange {
  const both = <T>(one: readonly T[], other: readonly T[]) => [...new Set([...one, ...other])]
  return {
    tables: both(a.tables, b.tables),
    diaries: a.diaries && b.diaries && both(a.diaries, b.diaries),
    leftDays: both(a.leftDays, b.leftDays),
  }
}
