import { basename } from 'node:path'
import { classifyError } from '#common/errors/error_reason.ts'
import { Logger } from '#common/logging/logger.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { createYield } from '#core/jobs/create_yield.ts'
import type { JobContext } from '#core/jobs/jobs.ts'
import { addFilesToZip } from './add_files_to_zip.ts'
import type { AllowedMediaResolver } from './allowed_media_resolver.ts'
import { readEntriesInBatches } from './entries_to_export.ts'
import type { ZipWriter } from './zip_writer.ts'

interface Parts {
  readonly db: AppDb
  readonly job: JobContext
  readonly files: AllowedMediaResolver
  readonly zip: ZipWriter
  readonly ids: readonly string[]
  /** Returns the JPEG of a HEIC photo, and the path of any other file unchanged. */
  readonly jpegOf: (file: string) => Promise<string>
  readonly time: Date
}

interface WantedFile {
  /** Path that the file gets in the ZIP archive. */
  readonly name: string
  /** Path of the file as it is stored in the database. */
  readonly path: string
  /** Whether browsers must be able to show the file. Then a HEIC photo is exported as JPEG. */
  readonly isForBrowsers?: boolean
}

const logger = new Logger('ExportViewModel')

/** Share of the export's progress that stands for the texts, from 0 to 1. The rest stands for the media files. */
const textShare = 0.2

/** One running export, as Markdown or as web pages. Whatever can't be exported is skipped, counted and logged. */
export class ExportRun {
  readonly db: AppDb
  readonly zip: ZipWriter
  readonly time: Date
  readonly count: number
  readonly hasFile: (path: string) => boolean
  /** Names of skipped files and ids of skipped entries. A photo that is missing in two entries counts once. */
  readonly #skipped = new Set<string>()
  readonly #parts: Parts
  readonly #yieldIfNeeded = createYield()

  constructor(parts: Parts) {
    this.db = parts.db
    this.zip = parts.zip
    this.time = parts.time
    this.count = parts.ids.length
    this.hasFile = parts.files.has
    this.#parts = parts
  }

  get skippedCount(): number {
    return this.#skipped.size
  }

  async forEachEntry(write: (diary: Diary) => void | Promise<void>): Promise<void> {
    const { db, ids, job } = this.#parts
    let done = 0
    for (const diary of readEntriesInBatches(db, ids)) {
      job.signal.throwIfAborted()
      await write(diary)
      await this.#yieldIfNeeded()
      job.reportProgress({ done: (textShare * ++done) / ids.length, total: 1 })
    }
  }

  /**
   * Whether to export a picture that an old text shows, but that has no row in the database. False if the user has deleted the
   * picture, so that it doesn't come back through an export.
   */
  hasPictureWithoutRow(path: string): boolean {
    const nameInExtra = `"name":${JSON.stringify(path)}`
    const deleted = this.db.get(
      'SELECT 1 FROM diary_media WHERE deleted = 1 AND (path IN (?, ?) OR instr(extra, ?) > 0)',
      path,
      basename(path),
      nameInExtra,
    )
    if (deleted) return false
    const exists = this.hasFile(path)
    // A reference without a folder is only a name for which no file was ever stored. So it isn't reported as a missing picture.
    if (!exists && path.includes('/')) this.logSkipped(path)
    return exists
  }

  /**
   * Calls `render` and returns its result. If it throws, for example because the entry has an invalid time, the entry is
   * skipped.
   */
  tryRender(diary: Diary, render: () => string): string | undefined {
    try {
      return render()
    } catch (error) {
      this.logSkipped(diary.id, error)
      return undefined
    }
  }

  /** Adds media and mood pictures to the archive. */
  async addFiles(files: readonly WantedFile[]): Promise<void> {
    const { job, zip, files: mediaFolder, jpegOf } = this.#parts
    let done = 0
    await addFilesToZip(
      zip,
      files.map(({ name, path, isForBrowsers }) => ({
        name,
        find: async () => (isForBrowsers ? jpegOf(await mediaFolder.find(path)) : mediaFolder.find(path)),
      })),
      {
        signal: job.signal,
        onAdded: () =>
          job.reportProgress({ done: textShare + ((1 - textShare) * ++done) / files.length, total: 1 }),
        onMissing: (name, error) => this.logSkipped(name, error),
      },
    )
  }

  /** Counts and logs an entry or a file that isn't exported. If the disk is full, the export can't continue, so this throws. */
  logSkipped(name: string, error?: unknown): void {
    if (classifyError(error) === 'errorNoSpace') throw error
    if (this.#skipped.has(name)) return
    this.#skipped.add(name)
    logger.warning(`Not exported: ${name}`, error)
  }
}
