/** Ways in which a Markdown export can split entries into files: one for all entries, or one for each year, month or day. */
export const exportFileTypes = ['all', 'oneYearOneFile', 'oneMonthOneFile', 'oneDayOneFile'] as const
export type ExportFileType = (typeof exportFileTypes)[number]
