/*
 * Starts exports as jobs and gives both formats the same frame. A job selects the ids, creates a
 * `ZipWriter` and an `ExportRun`, lets the writer of the format fill the archive, and returns the
 * path with a message. The archive is written through `writeAtomically`, so a failed or cancelled
 * export leaves no partial file behind.
 */
import { readdir } from 'node:fs/promises'
import { join } from 'node:path'
import { type ExportOutcome, exportJobKind } from '#common/jobs/export_job.ts'
import type { ExportSelection, MarkdownExportOptions } from '#common/records/export/export_options.ts'
import { S } from '#common/texts/s.ts'
import { now } from '#common/time/clock.ts'
import type { AppDb } from '#core/db/app_db.ts'
import type { PathHelper } from '#core/files/app_folder_paths.ts'
import { writeAtomically } from '#core/files/atomic_files.ts'
import { deleteDirectory } from '#core/files/delete_directory.ts'
import type { Jobs } from '#core/jobs/jobs.ts'
import type { AllowedMediaResolver } from './allowed_media_resolver.ts'
import { findIdsToExport } from './entries_to_export.ts'
import { ExportRun } from './export_run.ts'
import { millisecondStamp, minuteStamp } from './file_name_stamps.ts'
import { writeHtmlArchive } from './html_archive.ts'
import { writeMarkdownArchive } from './markdown_archive.ts'
import { ZipWriter } from './zip_writer.ts'

interface Parts {
  /**
   * A function, since the database is needed when a job runs, not when this class is created.
   */
  readonly db: () => AppDb
  readonly jobs: Jobs
  readonly paths: PathHelper
  readonly files: AllowedMediaResolver
  readonly jpegOf: (file: string) => Promise<string>
}

/** Exports the diary, or a part of it, as an archive that can be opened without this app. */
export class ExportJobs {
  readonly #parts: Parts

  constructor(parts: Parts) {
    this.#parts = parts
  }

  startMarkdown(wanted: MarkdownExportOptions): void {
    // The name is formed here, before the job starts, so its stamp is the time of the request.
    this.#start('markdown', wanted, `${millisecondStamp()}.zip`, (run) => writeMarkdownArchive(run, wanted))
  }

  startHtml(wanted: ExportSelection): void {
    this.#start('html', wanted, `${minuteStamp()}_html.zip`, writeHtmlArchive)
  }

  /**
   * Returns at once. Outcome and errors reach the caller through the job.
   */
  #start(
    kind: ExportOutcome['kind'],
    wanted: ExportSelection,
    name: string,
    write: (run: ExportRun) => Promise<void>,
  ): void {
    this.#parts.jobs.start(exportJobKind, async (job) => {
      const { db, paths, files, jpegOf } = this.#parts
      const folder = await paths.localExportDir()
      // A Markdown export first deletes all earlier exports, since each can be as large as the diary. Users have copied those
      // that they want to keep.
      if (kind === 'markdown') {
        for (const old of await readdir(folder)) await deleteDirectory(join(folder, old))
      }
      const ids = findIdsToExport(db(), wanted)
      // Ends as a success without an archive. The empty `path` tells callers that there is nothing
      // to open.
      if (ids.length === 0) return { kind, path: '', message: S.noDiaryToBeExported }
      let skippedCount = 0
      const path = await writeAtomically(join(folder, `${S.appName}_${name}`), async (file) => {
        const zip = new ZipWriter(file)
        // Skipped names gather in the run, so each export needs a new one.
        const run = new ExportRun({
          db: db(),
          job,
          files,
          jpegOf,
          zip,
          ids,
          time: new Date(now()),
        })
        await write(run)
        // A ZIP file ends with the directory of its contents, so this must follow the last file.
        await zip.end()
        // Read after `write`, because media can still be skipped until its end.
        skippedCount = run.skippedCount
      })
      return {
        kind,
        path,
        message: skippedCount > 0 ? S.exportSuccessWithout(skippedCount) : S.exportSuccess,
      }
    })
  }
}
