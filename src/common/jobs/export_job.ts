import type { JobKind } from './job.ts'

export interface ExportOutcome {
  readonly kind: 'markdown' | 'html'
  /** Path of the exported archive, or an empty string if there was nothing to export. */
  readonly path: string
  /** Result of the export as one line for the user, in their language. */
  readonly message: string
}

export const exportJobKind: JobKind<ExportOutcome> = { name: 'export' }
