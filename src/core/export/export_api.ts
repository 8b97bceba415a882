import type { ExportedEntries, MarkdownExport } from '#common/records/export/export_config.ts'

/**
 * Writes archives that open without the diary. How far an export is and where it lies is told by `exportJob`;
 * `jobs.cancel(id)` stops it. While one is under way no other begins.
 */
export interface ExportApi {
  count(wanted: ExportedEntries): number
  startMarkdown(wanted: MarkdownExport): void
  startHtml(wanted: ExportedEntries): void
}
