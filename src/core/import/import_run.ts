import { reasonOf } from '#common/errors/error_reason.ts'
import { S } from '#common/texts/s.ts'
import type { Millis } from '#common/time/millis.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { createYield } from '#core/jobs/create_yield.ts'
import type { Task } from '#core/jobs/jobs.ts'
import type { ArchivedFile } from './archive/archived_file.ts'
import { type Archive, openArchive } from './archive/open_archive.ts'
import { EntryWriter } from './entry_writer.ts'
import type { ImportedEntry } from './imported_entry.ts'
import { ImportedTags } from './imported_tags.ts'
import { isFatal } from './is_fatal.ts'
import { MediaImporter } from './media_importer.ts'

interface Parts {
  readonly db: AppDb
  readonly task: Task
  /** Goes into ids that two sources would share, and names the folder for packed tars. */
  readonly source: string
  readonly workFolder: string
  /** What the person has picked. */
  readonly path: string
  readonly updateTime: Millis
  say(line: string): void
}

/** What a reader of another diary's files works with: it says what it finds, and all the rest happens here. */
export class ImportRun {
  readonly db: AppDb
  readonly path: string
  readonly tags: ImportedTags
  readonly say: (line: string) => void
  /** Records that came over, although there was nothing in them to keep. */
  emptyCount = 0
  leftOut = 0
  /** Which of the files with records is being read, and how many there are. */
  #file = { index: 0, count: 1 }
  readonly #found = { entries: 0, medias: 0 }
  readonly #parts: Parts
  readonly #writer: EntryWriter
  #archive: Archive | undefined
  readonly #breath = createYield()

  constructor(parts: Parts) {
    const { db, source, updateTime } = parts
    this.#parts = parts
    this.db = db
    this.path = parts.path
    this.say = parts.say
    this.tags = new ImportedTags(db, updateTime)
    const medias = new MediaImporter(db, {
      signal: parts.task.signal,
      takeInto: async (folder, wanted) => this.#archive?.takeInto(folder, wanted) ?? [],
      onLost: (name, error) =>
        this.leaveOut(error ? S.logMediaNotImported(name) : S.logMediaNotFound(name), error),
    })
    this.#writer = new EntryWriter({
      db,
      source,
      updateTime,
      medias,
      tags: this.tags,
      onLost: (id, error) => this.leaveOut(S.logDiaryNotImported(id), error),
    })
  }

  get count(): number {
    return this.#writer.count
  }

  get mediaCount(): number {
    return this.#writer.mediaCount
  }

  /** The files of the picked archive. */
  async files(): Promise<readonly ArchivedFile[]> {
    this.#archive ??= await openArchive(this.path, this.#parts.workFolder, this.#parts.task.signal)
    for (const name of this.#archive.refused) this.leaveOut(S.logOutsideArchive(name))
    return this.#archive.files
  }

  /**
   * Reads records one by one and writes what they hold. A record that can't be read is left out, and so is one that is
   * answered by nothing, without a word. The log names it by its number, unless it has a name.
   */
  async add<Item>(
    records: readonly Item[],
    read: (record: Item, index: number) => ImportedEntry | undefined | Promise<ImportedEntry | undefined>,
    nameOf?: (record: Item) => string,
  ): Promise<void> {
    for (const [index, record] of records.entries()) {
      this.#parts.task.signal.throwIfAborted()
      try {
        const entry = await read(record, index)
        if (entry) {
          this.#writer.take(entry)
          this.#found.entries++
          this.#found.medias += entry.medias?.length ?? 0
        }
      } catch (error) {
        this.leaveOut(S.logDiaryNotImported(nameOf?.(record) ?? S.logNumberOfRecord(index + 1)), error)
      }
      if (this.#writer.isFull) await this.#writer.goOn()
      await this.#breath()
      const { index: file, count: total } = this.#file
      this.#parts.task.tell({ done: file + (index + 1) / records.length, total })
    }
    await this.#writer.finish()
  }

  /** What has been read until now, for the log: some of it may not be written. */
  sayFound({ withMedias }: { readonly withMedias: boolean }): void {
    const { entries, medias } = this.#found
    this.say(withMedias ? S.logToImportWithMedia(entries, medias) : S.logToImport(entries))
  }

  /** Reads files one by one, and goes on with the next where one is damaged. */
  async eachOf(files: readonly ArchivedFile[], read: (file: ArchivedFile) => Promise<void>): Promise<void> {
    for (const [index, file] of files.entries()) {
      this.#file = { index, count: files.length }
      try {
        await read(file)
      } catch (error) {
        this.leaveOut(S.logFileNotImported(file.path), error)
      }
    }
  }

  /** One record or file is lost, all others come in. Only the person, and a diary that takes nothing more, end everything. */
  leaveOut(what: string, error?: unknown): void {
    this.#parts.task.signal.throwIfAborted()
    if (error !== undefined && (isFatal(error) || !this.db.isOpen)) throw error
    const reason = error === undefined ? undefined : reasonOf(error)
    this.leftOut++
    const { message } = (error ?? {}) as Error
    this.say(reason ? `❌ ${what}: ${S[reason]} (${message})` : what)
  }

  /** Hears of what the text of a record shows and nobody has: who moves must know what stays behind. */
  lostInText(record: string): (address: string) => void {
    return (address) => this.leaveOut(S.logMediaInTextNotImported(record, address))
  }

  /** Resolves when nothing is on its way to the disk any more. */
  settle(): Promise<void> {
    return this.#writer.settle()
  }

  async close(): Promise<void> {
    await this.settle()
    await Promise.all([this.#writer.close(), this.#archive?.close()])
  }
}
