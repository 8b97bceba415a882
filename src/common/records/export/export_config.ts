import type { MarkdownFlavour } from '#common/markdown/media_line.ts'
import type { DayMs } from '#common/time/day_ms.ts'

/** How a Markdown export splits entries into files. */
export const exportFileTypes = ['all', 'oneYearOneFile', 'oneMonthOneFile', 'oneDayOneFile'] as const
export type ExportFileType = (typeof exportFileTypes)[number]

/** Which entries an export holds, and in which order. */
export interface ExportedEntries {
  /** Both days belong to it. */
  readonly startDate: DayMs
  readonly endDate: DayMs
  readonly orderDesc: boolean
  /** Entries have a tag of these, or of those below them; none means all entries. */
  readonly filterTagIds: readonly string[]
}

export interface MarkdownExport extends ExportedEntries {
  readonly exportFileType: ExportFileType
  readonly flavour: MarkdownFlavour
}
