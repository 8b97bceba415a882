import type { Millis } from '#common/time/millis.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { BulkInsertThread } from '#core/db/bulk_insert_thread.ts'
import { inJsonArray } from '#core/db/entries/entry_conditions.ts'
import { type AddOptions, addEntries, resolveEntryId } from './add_entries.ts'
import { addNewEntries } from './add_new_entries.ts'
import type { ReadyEntry } from './entry_rows.ts'
import { ImportedChanges } from './imported_changes.ts'
import type { ImportedEntry } from './imported_entry.ts'
import type { ImportedTags } from './imported_tags.ts'
import { isFatal } from './is_fatal.ts'
import type { KeptMedia, MediaImporter, WantedMedia } from './media_importer.ts'

interface Parts {
  readonly db: AppDb
  readonly source: string
  readonly updateTime: Millis
  readonly tags: ImportedTags
  readonly medias: MediaImporter
  /** One can't be written; all others are. */
  readonly onLost: (id: string, error: unknown) => void
}

/** Small enough that nobody waits for them, large enough that the disk is asked seldom. */
const entriesAtOnce = 400
const bytesAtOnce = 64 << 20
/** So few are written sooner than a thread begins. */
const manyEntries = 200

/** Writes entries with all that they bring, a good many at once, while the next ones are read. */
export class EntryWriter {
  count = 0
  mediaCount = 0
  readonly #parts: Parts
  readonly #options: AddOptions
  readonly #adding: BulkInsertThread
  #batch: ImportedEntry[] = []
  /** Of the media that these bring. */
  #bytes = 0
  #bringsFiles = false
  #writing: Promise<void> | undefined

  constructor(parts: Parts) {
    this.#parts = parts
    const { db, source, updateTime } = parts
    this.#options = { source, updateTime, written: new Map(), changes: new ImportedChanges(db) }
    this.#adding = new BulkInsertThread(db)
  }

  take(entry: ImportedEntry): void {
    this.#batch.push(entry)
    for (const { medias = [] } of [entry, ...(entry.comments ?? [])]) {
      for (const { file } of medias) {
        if (!file) continue
        this.#bytes += file.size
        this.#bringsFiles = true
      }
    }
  }

  get isFull(): boolean {
    return this.#batch.length >= entriesAtOnce || this.#bytes >= bytesAtOnce
  }

  /** Waits only for what was on its way to the disk before. */
  async goOn(): Promise<void> {
    const before = this.#writing
    // The names of files are given in their order, and a full disk must not be left with photos that no entry has.
    if (this.#bringsFiles) await this.#ended(before)
    this.#writing = this.#write(before)
    // It is told when somebody waits for it.
    this.#writing.catch(() => {})
    await this.#ended(before)
  }

  async finish(): Promise<void> {
    await this.goOn()
    await this.#ended(this.#writing)
  }

  /** What goes wrong costs one file of the archive, and not all that come after it. */
  async #ended(writing: Promise<void> | undefined): Promise<void> {
    try {
      await writing
    } catch (error) {
      await this.settle()
      this.#writing = undefined
      throw error
    }
  }

  /** Resolves when nothing is on its way to the disk any more, however that has ended. */
  async settle(): Promise<void> {
    await this.#writing?.catch(() => {})
  }

  close(): Promise<void> {
    return this.#adding.close()
  }

  async #write(before: Promise<void> | undefined): Promise<void> {
    const entries = this.#batch
    this.#batch = []
    this.#bytes = 0
    const adding = entries.length > 0 ? this.#add(entries, before) : undefined
    // After an error nothing is on its way any more.
    await Promise.allSettled([before, adding])
    await before
    await adding
  }

  async #add(entries: readonly ImportedEntry[], before: Promise<void> | undefined): Promise<void> {
    const taken = this.#taken(entries)
    const ready = await this.#ready(entries, taken)
    const areManyNew = taken.size === 0 && entries.length >= manyEntries
    if (areManyNew && (await this.#addBeside(ready))) return this.#sum(ready)
    await before
    try {
      addEntries(this.#parts.db, ready, this.#options)
      this.#sum(ready)
    } catch (error) {
      if (isFatal(error)) throw error
      for (const one of ready) this.#writeAlone(one)
    }
  }

  /** One photo that stands in two entries is enough to end it: then the careful way is left. */
  async #addBeside(ready: readonly ReadyEntry[]): Promise<boolean> {
    try {
      await addNewEntries(this.#adding, ready, this.#options)
      return true
    } catch (error) {
      if (isFatal(error)) throw error
      return false
    }
  }

  #writeAlone(one: ReadyEntry): void {
    try {
      addEntries(this.#parts.db, [one], this.#options)
      this.#sum([one])
    } catch (error) {
      this.#parts.onLost(one.entry.id, error)
    }
  }

  #sum(added: readonly ReadyEntry[]): void {
    this.count += added.length
    for (const { medias } of added) this.mediaCount += medias.filter(({ media }) => media.file).length
  }

  /** Which of their ids the diary has already. */
  #taken(entries: readonly ImportedEntry[]): ReadonlySet<string> {
    const ids = JSON.stringify(entries.map(({ id }) => id))
    const known = this.#parts.db.all<{ id: string }>(
      `SELECT id FROM vomo_diary_piece WHERE id ${inJsonArray}`,
      ids,
    )
    return new Set(known.map(({ id }) => id))
  }

  async #ready(entries: readonly ImportedEntry[], taken: ReadonlySet<string>): Promise<ReadyEntry[]> {
    const { db, tags, medias } = this.#parts
    const wanted: WantedMedia[] = []
    for (const entry of entries) {
      const { id, known } = taken.has(entry.id) ? resolveEntryId(db, entry, this.#options) : { id: entry.id }
      const isKnown = known !== undefined
      for (const media of entry.medias ?? []) wanted.push({ media, owner: id, isKnown })
      for (const { id: owner, medias = [] } of entry.comments ?? [])
        for (const media of medias) wanted.push({ media, owner, isKnown })
    }
    const kept = await medias.keep(wanted)
    const keptOf = (medias: ImportedEntry['medias'] = []): KeptMedia[] =>
      medias.flatMap((media) => kept.get(media) ?? [])
    return entries.map((entry) => ({
      entry,
      tagIds: tags.idsOf(entry.tags ?? []),
      medias: keptOf(entry.medias),
      mediasOfComments: new Map((entry.comments ?? []).map(({ id, medias }) => [id, keptOf(medias)])),
    }))
  }
}
