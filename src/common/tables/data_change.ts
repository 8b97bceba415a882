/** What a piece of work has written, told after its commit. */
export interface DataChange {
  /** The tables, by their names in the file. */
  readonly tables: readonly string[]
  /** The entries whose rows, media, comments or tags were written; null where they are too many to name. */
  readonly diaries: readonly string[] | null
}
