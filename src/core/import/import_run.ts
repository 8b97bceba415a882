import { classifyError } from '#common/errors/error_reason.ts'
import { S } from '#common/texts/s.ts'
import type { Instant } from '#common/time/instant.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { createYield } from '#core/jobs/create_yield.ts'
import type { JobContext } from '#core/jobs/jobs.ts'
import type { ArchivedFile } from './archive/archived_file.ts'
import { type Archive, openArchive } from './archive/open_archive.ts'
import { EntryWriter } from './entry_writer.ts'
import type { ImportedEntry } from './imported_entry.ts'
import { isFatal } from './is_fatal.ts'
import { MediaImporter } from './media_importer.ts'
import { TagResolver } from './tag_resolver.ts'

interface Parts {
  readonly db: AppDb
  readonly job: JobContext
  /** Name of the other app. It is put before an id that a different entry already has, since two apps may use the same ids. */
  readonly source: string
  readonly workFolder: string
  /** Path of the file that the user has picked. */
  readonly path: string
  readonly updateTime: Instant
  log(line: string): void
}

/**
 * An import that is running. The readers in `sources` pass it the entries that they find, and it writes, counts and logs them.
 */
export class ImportRun {
  readonly db: AppDb
  readonly path: string
  readonly tags: TagResolver
  readonly log: (line: string) => void
  /**
   * Number of imported records without content. No entries are written for them, but the final message counts them as imported.
   */
  emptyCount = 0
  skippedCount = 0
  /** Index of the archived file that is being read, and number of files. The progress is computed from them. */
  #file = { index: 0, count: 1 }
  readonly #foundCount = { entries: 0, medias: 0 }
  readonly #parts: Parts
  readonly #writer: EntryWriter
  #archive: Archive | undefined
  readonly #yieldIfNeeded = createYield()

  constructor(parts: Parts) {
    const { db, source, updateTime } = parts
    this.#parts = parts
    this.db = db
    this.path = parts.path
    this.log = parts.log
    this.tags = new TagResolver(db, updateTime)
    const medias = new MediaImporter(db, {
      signal: parts.job.signal,
      extractInto: async (folder, wanted) => this.#archive?.extractInto(folder, wanted) ?? [],
      onSkipped: (name, error) =>
        this.logSkipped(error ? S.logMediaNotImported(name) : S.logMediaNotFound(name), error),
    })
    this.#writer = new EntryWriter({
      db,
      source,
      updateTime,
      medias,
      tags: this.tags,
      onSkipped: (id, error) => this.logSkipped(S.logDiaryNotImported(id), error),
    })
  }

  get count(): number {
    return this.#writer.count
  }

  get mediaCount(): number {
    return this.#writer.mediaCount
  }

  async files(): Promise<readonly ArchivedFile[]> {
    this.#archive ??= await openArchive(this.path, this.#parts.workFolder, this.#parts.job.signal)
    for (const name of this.#archive.refused) this.logSkipped(S.logOutsideArchive(name))
    return this.#archive.files
  }

  /**
   * Reads records one by one and writes the entries. If `read` throws, the record is left out, and the log names it by `nameOf`
   * or by its number. If `read` returns undefined, the record is skipped without a message.
   */
  async add<Item>(
    records: readonly Item[],
    read: (record: Item, index: number) => ImportedEntry | undefined | Promise<ImportedEntry | undefined>,
    nameOf?: (record: Item) => string,
  ): Promise<void> {
    for (const [index, record] of records.entries()) {
      this.#parts.job.signal.throwIfAborted()
      try {
        const entry = await read(record, index)
        if (entry) {
          this.#writer.add(entry)
          this.#foundCount.entries++
          this.#foundCount.medias += entry.medias?.length ?? 0
        }
      } catch (error) {
        this.logSkipped(S.logDiaryNotImported(nameOf?.(record) ?? S.logNumberOfRecord(index + 1)), error)
      }
      if (this.#writer.isFull) await this.#writer.writeBatch()
      await this.#yieldIfNeeded()
      const { index: file, count: total } = this.#file
      this.#parts.job.reportProgress({ done: file + (index + 1) / records.length, total })
    }
    await this.#writer.finish()
  }

  /** Logs how many entries and media have been read so far. Not all of them are necessarily imported. */
  logFound({ withMedias }: { readonly withMedias: boolean }): void {
    const { entries, medias } = this.#foundCount
    this.log(withMedias ? S.logToImportWithMedia(entries, medias) : S.logToImport(entries))
  }

  /** Reads files one by one. If one is damaged, this is logged and the next one is read. */
  async forEachFile(
    files: readonly ArchivedFile[],
    read: (file: ArchivedFile) => Promise<void>,
  ): Promise<void> {
    for (const [index, file] of files.entries()) {
      this.#file = { index, count: files.length }
      try {
        await read(file)
      } catch (error) {
        this.logSkipped(S.logFileNotImported(file.path), error)
      }
    }
  }

  /**
   * Logs a record or file that isn't imported. Throws if the import can't continue, because the user has stopped it or because
   * the database can't be written any more.
   */
  logSkipped(what: string, error?: unknown): void {
    this.#parts.job.signal.throwIfAborted()
    if (error !== undefined && (isFatal(error) || !this.db.isOpen)) throw error
    const reason = error === undefined ? undefined : classifyError(error)
    this.skippedCount++
    const { message } = (error ?? {}) as Error
    this.log(reason ? `❌ ${what}: ${S[reason]} (${message})` : what)
  }

  /**
   * Returns a callback for media that a text shows but the archive doesn't contain. They are logged, so that users who change
   * apps know what is missing.
   */
  onMediaMissingIn(record: string): (address: string) => void {
    return (address) => this.logSkipped(S.logMediaInTextNotImported(record, address))
  }

  /** Resolves when no entries are being written any more. */
  waitForWrites(): Promise<void> {
    return this.#writer.waitForWrites()
  }

  async close(): Promise<void> {
    await this.waitForWrites()
    await Promise.all([this.#writer.close(), this.#archive?.close()])
  }
}
