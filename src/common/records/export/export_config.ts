import type { MarkdownFlavour } from '#common/markdown/media_line.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'

/** How a Markdown export splits entries into files. */
export const exportFileTypes = ['all', 'oneYearOneFile', 'oneMonthOneFile', 'oneDayOneFile'] as const
export type ExportFileType = (typeof exportFileTypes)[number]

/** Which entries an export contains, and in which order. */
export interface ExportSelection {
  /** Both days are included. */
  readonly startDate: CalendarDay
  readonly endDate: CalendarDay
  readonly orderDesc: boolean
  /** An entry must have one of these tags, or a child of one. An empty list matches every entry. */
  readonly filterTagIds: readonly string[]
}

export interface MarkdownExportOptions extends ExportSelection {
  readonly exportFileType: ExportFileType
  readonly flavour: MarkdownFlavour
}
