import type { ExportSelection, MarkdownExportOptions } from '#common/records/export/export_options.ts'

/**
 * Writes archives that can be opened without this app. A job of the kind `exportJobKind` reports the progress and the path of
 * the archive, and `jobs.cancel(id)` stops an export. Only one export runs at a time.
 */
export interface ExportApi {
  count(wanted: ExportSelection): number
  startMarkdown(wanted: MarkdownExportOptions): void
  startHtml(wanted: ExportSelection): void
}
