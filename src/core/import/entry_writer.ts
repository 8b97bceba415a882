import { reasonOf } from '#common/errors/error_reason.ts'
import type { Millis } from '#common/time/millis.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { isOneOf } from '#core/db/entries/entry_conditions.ts'
import { type AddOptions, addEntries, placeOf, type ReadyEntry } from './add_entries.ts'
import { ImportedChanges } from './imported_changes.ts'
import type { ImportedEntry } from './imported_entry.ts'
import type { ImportedTags } from './imported_tags.ts'
import type { KeptMedia, MediaKeeper, WantedMedia } from './keep_medias.ts'

interface Parts {
  readonly db: AppDb
  readonly source: string
  readonly updateTime: Millis
  readonly tags: ImportedTags
  readonly medias: MediaKeeper
  /** One can't be written; all others are. */
  readonly onLost: (id: string, error: unknown) => void
}

/** Small enough that nobody waits for them, large enough that the disk is asked seldom. */
const entriesAtOnce = 400
const bytesAtOnce = 64 << 20

/** Writes entries with all that they bring, a good many at once, while the next ones are read. */
export class EntryWriter {
  count = 0
  mediaCount = 0
  readonly #parts: Parts
  readonly #options: AddOptions
  #batch: ImportedEntry[] = []
  /** Of the media that these bring. */
  #bytes = 0
  #writing: Promise<void> | undefined

  constructor(parts: Parts) {
    this.#parts = parts
    const { db, source, updateTime } = parts
    this.#options = { source, updateTime, written: new Map(), changes: new ImportedChanges(db) }
  }

  take(entry: ImportedEntry): void {
    this.#batch.push(entry)
    for (const { file } of entry.medias ?? []) this.#bytes += file?.size ?? 0
  }

  get isFull(): boolean {
    return this.#batch.length >= entriesAtOnce || this.#bytes >= bytesAtOnce
  }

  /** Waits only for what was on its way to the disk before. */
  async goOn(): Promise<void> {
    await this.#writing
    this.#writing = this.#write()
    // It is told when somebody waits for it.
    this.#writing.catch(() => {})
  }

  async finish(): Promise<void> {
    await this.goOn()
    await this.#writing
  }

  /** Resolves when nothing is on its way to the disk any more, however that has ended. */
  async settle(): Promise<void> {
    await this.#writing?.catch(() => {})
  }

  async #write(): Promise<void> {
    const entries = this.#batch
    this.#batch = []
    this.#bytes = 0
    if (entries.length === 0) return
    const ready = await this.#ready(entries)
    try {
      addEntries(this.#parts.db, ready, this.#options)
      this.#sum(ready)
    } catch (error) {
      if (reasonOf(error) === 'errorNoSpace') throw error
      for (const one of ready) this.#writeAlone(one)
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

  async #ready(entries: readonly ImportedEntry[]): Promise<ReadyEntry[]> {
    const { db, tags, medias } = this.#parts
    const ids = JSON.stringify(entries.map(({ id }) => id))
    const taken = new Set(
      db.all<{ id: string }>(`SELECT id FROM vomo_diary_piece WHERE id ${isOneOf}`, ids).map(({ id }) => id),
    )
    const wanted = entries.flatMap((entry): WantedMedia[] => {
      const { id, known } = taken.has(entry.id) ? placeOf(db, entry, this.#options) : { id: entry.id }
      const isKnown = known !== undefined
      const ofComments = (entry.comments ?? []).flatMap(({ id: owner, medias = [] }) =>
        medias.map((media) => ({ media, owner, isKnown })),
      )
      return [...(entry.medias ?? []).map((media) => ({ media, owner: id, isKnown })), ...ofComments]
    })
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
