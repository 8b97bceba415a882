import { mkdir, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import { type ImportOutcome, type ImportSource, importJobKind } from '#common/jobs/import_job.ts'
import { S } from '#common/texts/s.ts'
import { systemTime } from '#common/time/clock.ts'
import { aDay } from '#common/time/durations.ts'
import type { Instant } from '#common/time/instant.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { AppDb } from '#core/db/app_db.ts'
import type { AllowedPaths } from '#core/files/allowed_paths.ts'
import type { PathHelper } from '#core/files/app_folder_paths.ts'
import type { JobContext, Jobs } from '#core/jobs/jobs.ts'
import { getSyncHistoryLogFiles } from '#core/sync/log/run_log_files.ts'
import type { SyncLog } from '#core/sync/log/sync_log.ts'
import { ImportRefused } from './import_refused.ts'
import { ImportRun } from './import_run.ts'
import { sources } from './sources.ts'

interface Parts {
  readonly db: () => AppDb
  readonly jobs: Jobs
  readonly paths: PathHelper
  readonly allowed: AllowedPaths
  readonly log: SyncLog
}

const maxLogs = 9
/** Number of log lines that the page shows for an import. The log file has all of them. */
const maxShownLines = 500
const week = 7 * aDay

/** Imports the diaries of other apps, one at a time, and writes a log of each import. */
export class ImportJobs {
  readonly #parts: Parts

  constructor(parts: Parts) {
    this.#parts = parts
  }

  get log(): SyncLog {
    return this.#parts.log
  }

  start(source: ImportSource, path: string, time: Instant): void {
    this.#parts.jobs.start(importJobKind, (job) => this.#run(source, path, time, job))
  }

  async history() {
    return getSyncHistoryLogFiles(await this.#logFolder())
  }

  async #run(
    source: ImportSource,
    picked: string,
    updateTime: Instant,
    job: JobContext,
  ): Promise<ImportOutcome> {
    const { paths, allowed } = this.#parts
    const { file } = sources[source]
    const path = await allowed.resolve(picked)
    try {
      if (file && !path.endsWith(file.ending)) {
        return { message: file.refusal(), skippedCount: 0 }
      }
      return await this.#import(source, path, updateTime, job)
    } finally {
      // Deletes the app's copy of the picked file, because it can be as large as the whole diary.
      if (paths.isPicked(path)) await rm(path, { force: true })
    }
  }

  async #import(
    source: ImportSource,
    path: string,
    updateTime: Instant,
    job: JobContext,
  ): Promise<ImportOutcome> {
    const { db, paths, log } = this.#parts
    const { name, kind = '', read, successMessage } = sources[source]
    const title = name()
    await this.#removeOldLogs()
    log.open(join(await this.#logFolder(), `${title}_${TimeHelper.getNowFileName()}.log`))
    log.write(S.logImportStarted(title + kind))
    let lines = 0
    const run = new ImportRun({
      db: db(),
      job,
      source,
      path,
      updateTime,
      workFolder: join(await paths.localImportDir(), source),
      log: (line) => (++lines > maxShownLines ? log.writeDetail(line) : log.write(line)),
    })
    const outcome = (message: string): ImportOutcome => ({ message, skippedCount: run.skippedCount })
    try {
      await read(run)
      if (lines > maxShownLines) log.write(S.logMoreLines(lines - maxShownLines))
      if (run.count > 0) log.write(S.logImportedDiaries(run.count))
      if (run.mediaCount > 0) log.write(S.logImportedMedia(run.mediaCount))
      log.write(S.logImportCompleted(title))
      // The log file of a successful import ends here. The last line, which is written later, is only shown on the page.
      await log.close()
      return outcome(
        run.skippedCount > 0
          ? S.importCompletedWithout(run.count, run.skippedCount)
          : successMessage(run.count + run.emptyCount),
      )
    } catch (error) {
      await run.waitForWrites()
      if (error instanceof ImportRefused) return outcome(error.message)
      // Entries that were imported before the user stopped the import are complete, and stay in the diary.
      if (job.signal.aborted) return outcome(S.importStopped(run.count))
      log.write(`❌ ${S.logImportFailed(title, localizedErrorText(error))}`)
      log.writeDetail(String((error as Error).stack))
      throw error
    } finally {
      log.write(S.logImportEnded)
      await log.close()
      await run.close()
    }
  }

  async #logFolder(): Promise<string> {
    const folder = join(await this.#parts.paths.localImportDir(), 'import')
    await mkdir(folder, { recursive: true, mode: 0o700 })
    return folder
  }

  async #removeOldLogs(): Promise<void> {
    const old = systemTime() - week
    const files = (await this.history()).filter(({ changed }, index) => index >= maxLogs - 1 || changed < old)
    for (const { path } of files) await rm(path, { force: true })
  }
}
