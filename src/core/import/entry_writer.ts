import type { Instant } from '#common/time/instant.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { BulkInsertThread } from '#core/db/bulk_insert_thread.ts'
import { inJsonArray } from '#core/db/entries/entry_conditions.ts'
import { type AddOptions, addOrUpdateEntries, resolveEntryId } from './add_or_update_entries.ts'
import { bulkInsertEntries } from './bulk_insert_entries.ts'
import type { PreparedEntry } from './entry_rows.ts'
import { ImportedChanges } from './imported_changes.ts'
import type { ImportedEntry } from './imported_entry.ts'
import { isFatal } from './is_fatal.ts'
import type { CopiedMedia, MediaImporter, MediaToImport } from './media_importer.ts'
import type { TagResolver } from './tag_resolver.ts'

interface Parts {
  readonly db: AppDb
  readonly source: string
  readonly updateTime: Instant
  readonly tags: TagResolver
  readonly medias: MediaImporter
  /** Called for an entry that can't be written. The others are still written. */
  readonly onSkipped: (id: string, error: unknown) => void
}

/**
 * Maximum size of a batch of entries that are written together: small enough not to delay other writes to the database, and
 * large enough to need few fsyncs.
 */
const maxEntriesInBatch = 400
const maxBytesInBatch = 64 << 20
/**
 * Minimum number of new entries in a batch for the worker thread. Fewer entries are written before the thread has even started.
 */
const minEntriesForThread = 200

/** Writes entries with their media, comments and tags in batches, while the next entries are read. */
export class EntryWriter {
  count = 0
  mediaCount = 0
  readonly #parts: Parts
  readonly #options: AddOptions
  readonly #insertThread: BulkInsertThread
  #batch: ImportedEntry[] = []
  /** Total size in bytes of the media files in the current batch. */
  #bytes = 0
  #hasFiles = false
  #writing: Promise<void> | undefined

  constructor(parts: Parts) {
    this.#parts = parts
    const { db, source, updateTime } = parts
    this.#options = { source, updateTime, written: new Map(), changes: new ImportedChanges(db) }
    this.#insertThread = new BulkInsertThread(db)
  }

  add(entry: ImportedEntry): void {
    this.#batch.push(entry)
    for (const { medias = [] } of [entry, ...(entry.comments ?? [])]) {
      for (const { file } of medias) {
        if (!file) continue
        this.#bytes += file.size
        this.#hasFiles = true
      }
    }
  }

  get isFull(): boolean {
    return this.#batch.length >= maxEntriesInBatch || this.#bytes >= maxBytesInBatch
  }

  /** Starts writing the current batch of entries. Waits only until the previous batch is written. */
  async writeBatch(): Promise<void> {
    const previous = this.#writing
    // Entries with media files must wait until the previous ones are written: file names are assigned in the order of the
    // entries, and a full disk must not leave photos behind that belong to no entry.
    if (this.#hasFiles) await this.#waitFor(previous)
    this.#writing = this.#writeAfter(previous)
    // If writing this batch fails, the next call that waits for it throws the error.
    this.#writing.catch(() => {})
    await this.#waitFor(previous)
  }

  async finish(): Promise<void> {
    await this.writeBatch()
    await this.#waitFor(this.#writing)
  }

  /**
   * Waits until a batch of entries is written. After an error the writer is reset, so that only one file of the archive is lost
   * and the next ones can be imported.
   */
  async #waitFor(writing: Promise<void> | undefined): Promise<void> {
    try {
      await writing
    } catch (error) {
      await this.waitForWrites()
      this.#writing = undefined
      throw error
    }
  }

  /** Resolves when no entries are being written any more, even if the last write has failed. */
  async waitForWrites(): Promise<void> {
    await this.#writing?.catch(() => {})
  }

  close(): Promise<void> {
    return this.#insertThread.close()
  }

  async #writeAfter(previous: Promise<void> | undefined): Promise<void> {
    const entries = this.#batch
    this.#batch = []
    this.#bytes = 0
    const adding = entries.length > 0 ? this.#add(entries, previous) : undefined
    // Waits for the previous batch and this one, so that neither is still being written when an error is thrown.
    await Promise.allSettled([previous, adding])
    await previous
    await adding
  }

  async #add(entries: readonly ImportedEntry[], previous: Promise<void> | undefined): Promise<void> {
    const existing = this.#existingIds(entries)
    const ready = await this.#prepare(entries, existing)
    const areManyNew = existing.size === 0 && entries.length >= minEntriesForThread
    if (areManyNew && (await this.#addInThread(ready))) return this.#count(ready)
    await previous
    try {
      addOrUpdateEntries(this.#parts.db, ready, this.#options)
      this.#count(ready)
    } catch (error) {
      if (isFatal(error)) throw error
      for (const readyEntry of ready) this.#writeAlone(readyEntry)
    }
  }

  /**
   * Returns whether the worker thread has written all entries. It fails if, for example, two entries have the same photo. Then
   * `addOrUpdateEntries` must write them, which resolves such conflicts.
   */
  async #addInThread(ready: readonly PreparedEntry[]): Promise<boolean> {
    try {
      await bulkInsertEntries(this.#insertThread, ready, this.#options)
      return true
    } catch (error) {
      if (isFatal(error)) throw error
      return false
    }
  }

  #writeAlone(readyEntry: PreparedEntry): void {
    try {
      addOrUpdateEntries(this.#parts.db, [readyEntry], this.#options)
      this.#count([readyEntry])
    } catch (error) {
      this.#parts.onSkipped(readyEntry.entry.id, error)
    }
  }

  #count(added: readonly PreparedEntry[]): void {
    this.count += added.length
    for (const { medias } of added) this.mediaCount += medias.filter(({ media }) => media.file).length
  }

  #existingIds(entries: readonly ImportedEntry[]): ReadonlySet<string> {
    const ids = JSON.stringify(entries.map(({ id }) => id))
    const known = this.#parts.db.all<{ id: string }>(
      `SELECT id FROM vomo_diary_piece WHERE id ${inJsonArray}`,
      ids,
    )
    return new Set(known.map(({ id }) => id))
  }

  async #prepare(entries: readonly ImportedEntry[], existing: ReadonlySet<string>): Promise<PreparedEntry[]> {
    const { db, tags, medias } = this.#parts
    const wanted: MediaToImport[] = []
    for (const entry of entries) {
      const { id, known } = existing.has(entry.id)
        ? resolveEntryId(db, entry, this.#options)
        : { id: entry.id }
      const isKnown = known !== undefined
      for (const media of entry.medias ?? []) wanted.push({ media, owner: id, isKnown })
      for (const { id: owner, medias = [] } of entry.comments ?? [])
        for (const media of medias) wanted.push({ media, owner, isKnown })
    }
    const imported = await medias.importFiles(wanted)
    const importedOf = (medias: ImportedEntry['medias'] = []): CopiedMedia[] =>
      medias.flatMap((media) => imported.get(media) ?? [])
    return entries.map((entry) => ({
      entry,
      tagIds: tags.idsOf(entry.tags ?? []),
      medias: importedOf(entry.medias),
      mediasOfComments: new Map((entry.comments ?? []).map(({ id, medias }) => [id, importedOf(medias)])),
    }))
  }
}
