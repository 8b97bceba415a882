import type { JobKind } from './job.ts'

export interface ExportOutcome {
  readonly kind: 'markdown' | 'html'
  /** The archive; empty when there was nothing to export. */
  readonly path: string
  /** One line for the person, in their language. */
  readonly words: string
}

export const exportJob: JobKind<ExportOutcome> = { name: 'export' }
