import { basename } from 'node:path'
import { reasonOf } from '#common/errors/error_reason.ts'
import { Logger } from '#common/logging/logger.ts'
import type { Diary } from '#common/records/entries/diary.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { createYield } from '#core/jobs/create_yield.ts'
import type { Task } from '#core/jobs/jobs.ts'
import { addFiles } from './add_files.ts'
import type { ExportableFiles } from './exportable_files.ts'
import { wholeEntries } from './exported_entries.ts'
import type { ZipWriter } from './zip_writer.ts'

interface Parts {
  readonly db: AppDb
  readonly task: Task
  readonly files: ExportableFiles
  readonly zip: ZipWriter
  readonly appName: string
  readonly ids: readonly string[]
  /** The JPEG of a HEIC photo; any other file itself. */
  readonly jpegOf: (file: string) => Promise<string>
  readonly time: Date
}

interface WantedFile {
  /** In the archive. */
  readonly name: string
  /** As it is stored. */
  readonly path: string
  /** They can't draw every photo. */
  readonly isForBrowsers?: boolean
}

const logger = new Logger('ExportViewModel')

/** Of the whole time; the rest is for the media. */
const wordsShare = 0.2

/** What each kind of export works with. What can't be exported is left out, counted and named in the log. */
export class ExportRun {
  readonly db: AppDb
  readonly zip: ZipWriter
  readonly appName: string
  readonly time: Date
  readonly count: number
  readonly hasFile: (path: string) => boolean
  /** A photo that is missing may be shown in two places. */
  readonly #lost = new Set<string>()
  readonly #parts: Parts
  readonly #breath = createYield()

  constructor(parts: Parts) {
    this.db = parts.db
    this.zip = parts.zip
    this.appName = parts.appName
    this.time = parts.time
    this.count = parts.ids.length
    this.hasFile = parts.files.has
    this.#parts = parts
  }

  get leftOut(): number {
    return this.#lost.size
  }

  async eachEntry(write: (diary: Diary) => void | Promise<void>): Promise<void> {
    const { db, ids, task } = this.#parts
    let done = 0
    for (const diary of wholeEntries(db, ids)) {
      task.signal.throwIfAborted()
      await write(diary)
      await this.#breath()
      task.tell({ done: (wordsShare * ++done) / ids.length, total: 1 })
    }
  }

  /**
   * Whether a picture comes along that an old text shows, and of which the diary has no record. A deleted
   * picture doesn't come back by an export.
   */
  hasUnrecorded(path: string): boolean {
    const named = `"name":${JSON.stringify(path)}`
    const deleted = this.db.get(
      'SELECT 1 FROM diary_media WHERE deleted = 1 AND (path IN (?, ?) OR instr(extra, ?) > 0)',
      path,
      basename(path),
      named,
    )
    if (deleted) return false
    const isThere = this.hasFile(path)
    // What is no path is the name of something that was never here.
    if (!isThere && path.includes('/')) this.leaveOut(path)
    return isThere
  }

  /** An entry that can't be told, since its time is none, is left out, and all others go on. */
  told(diary: Diary, tell: () => string): string | undefined {
    try {
      return tell()
    } catch (error) {
      this.leaveOut(diary.id, error)
      return undefined
    }
  }

  /** Takes stored paths of media and mood pictures into the archive. */
  async addFiles(files: readonly WantedFile[]): Promise<void> {
    const { task, zip, files: own, jpegOf } = this.#parts
    let done = 0
    await addFiles(
      zip,
      files.map(({ name, path, isForBrowsers }) => ({
        name,
        find: async () => (isForBrowsers ? jpegOf(await own.find(path)) : own.find(path)),
      })),
      {
        signal: task.signal,
        onAdded: () => task.tell({ done: wordsShare + ((1 - wordsShare) * ++done) / files.length, total: 1 }),
        onMissing: (name, error) => this.leaveOut(name, error),
      },
    )
  }

  leaveOut(name: string, error?: unknown): void {
    if (reasonOf(error) === 'errorNoSpace') throw error
    if (this.#lost.has(name)) return
    this.#lost.add(name)
    logger.warning(`Not in the export: ${name}`, error)
  }
}
