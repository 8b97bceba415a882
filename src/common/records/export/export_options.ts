import type { MarkdownFlavour } from '#common/markdown/media_line.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'

/** Says which entries an export contains, and in which order. */
export interface ExportSelection {
  /** First day of the export. The export includes this day and `endDate`. */
  readonly startDate: CalendarDay
  readonly endDate: CalendarDay
  readonly orderDesc: boolean
  /**
   * Ids of tags. An exported entry must have one of these tags, or a child of one. If the list is empty, all entries are
   * exported.
   */
  readonly filterTagIds: readonly string[]
}

/** Ways in which a Markdown export can split entries into files: one for all entries, or one for each year, month or day. */
export const exportFileTypes = ['all', 'oneYearOneFile', 'oneMonthOneFile', 'oneDayOneFile'] as const
export type ExportFileType = (typeof exportFileTypes)[number]

export interface MarkdownExportOptions extends ExportSelection {
  readonly exportFileType: ExportFileType
  readonly flavour: MarkdownFlavour
}
