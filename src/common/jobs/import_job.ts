import type { JobKind } from './job.ts'

/** Apps and file formats from which entries can be imported. */
export type ImportSource =
  | 'dayOne'
  | 'oneDiary'
  | 'nian'
  | 'lvrenDiary'
  | 'cardDiary'
  | 'kehua'
  | 'xinGuang'
  | 'markdownFile'
  | 'markdownArchive'

export interface ImportOutcome {
  /** Result of the import as one line for the user, in their language. */
  readonly message: string
  /** Number of entries and files that couldn't be imported. The import log says why. */
  readonly skippedCount: number
}

export const importJobKind: JobKind<ImportOutcome> = { name: 'import' }
