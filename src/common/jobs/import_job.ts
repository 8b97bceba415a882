import type { JobKind } from './job.ts'

/** Where diaries come from. */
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
  /** One line for the person, in their language. */
  readonly words: string
  /** How many entries and files could not be taken over. The log says why. */
  readonly leftOut: number
}

export const importJob: JobKind<ImportOutcome> = { name: 'import' }
