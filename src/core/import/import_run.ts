import { reasonOf } from '#common/errors/error_reason.ts'
import { S } from '#common/texts/s.ts'
import type { Millis } from '#common/time/millis.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { newBreath } from '#core/jobs/breath.ts'
import type { Task } from '#core/jobs/jobs.ts'
import { type AddOptions, addEntries, placeOf, type ReadyEntry } from './add_entries.ts'
import type { ArchivedFile } from './archive/archived_file.ts'
import { type Archive, openArchive } from './archive/open_archive.ts'
import type { ImportedEntry } from './imported_entry.ts'
import { ImportedTags } from './imported_tags.ts'
import { type KeptMedia, MediaKeeper, type WantedMedia } from './keep_medias.ts'

interface Parts {
  readonly db: AppDb
  readonly task: Task
  /** Goes into ids that two sources would share, and names the folder for packed tars. */
  readonly source: string
  readonly workFolder: string
  /** What the person has picked. */
  readonly path: string
  readonly updateTime: Millis
  readonly hasTagLevels: boolean
  say(line: string): void
}

/** Small enough that nobody waits for them, large enough that the disk is asked seldom. */
const entriesAtOnce = 200
const bytesAtOnce = 64 << 20

/** What a reader of another diary's files works with: it says what it finds, and all the rest happens here. */
export class ImportRun {
  readonly db: AppDb
  readonly path: string
  readonly say: (line: string) => void
  count = 0
  mediaCount = 0
  /** Records that came over, although there was nothing in them to keep. */
  emptyCount = 0
  leftOut = 0
  /** Which of the files with records is being read, and how many there are. */
  #file = { index: 0, count: 1 }
  readonly #parts: Parts
  readonly #options: AddOptions
  readonly #tags: ImportedTags
  readonly #medias: MediaKeeper
  #archive: Archive | undefined
  #batch: ImportedEntry[] = []
  /** Of the media that these bring. */
  #bytes = 0
  /** What was read before is on its way to the disk while the next records are read. */
  #writing: Promise<void> | undefined
  readonly #breath = newBreath()

  constructor(parts: Parts) {
    this.#parts = parts
    this.#options = { source: parts.source, updateTime: parts.updateTime, written: new Map() }
    this.db = parts.db
    this.path = parts.path
    this.say = parts.say
    this.#tags = new ImportedTags(parts.db, { updateTime: parts.updateTime, hasLevels: parts.hasTagLevels })
    this.#medias = new MediaKeeper(parts.db, {
      signal: parts.task.signal,
      takeInto: async (folder, wanted) => this.#archive?.takeInto(folder, wanted) ?? [],
      onLost: (name, error) => this.leaveOut(`媒体文件${error ? '未能导入' : '不存在'}: ${name}`, error),
    })
  }

  get tags(): ImportedTags {
    return this.#tags
  }

  /** The files of the picked archive. */
  async files(): Promise<readonly ArchivedFile[]> {
    this.#archive ??= await openArchive(this.path, this.#parts.workFolder, this.#parts.task.signal)
    for (const name of this.#archive.refused) this.leaveOut(`文件不在压缩包之内: ${name}`)
    return this.#archive.files
  }

  /**
   * Reads records one by one and writes what they hold. A record that can't be read is left out, and so is one that is
   * answered by nothing, without a word.
   */
  async add<Item>(
    records: readonly Item[],
    read: (record: Item, index: number) => ImportedEntry | undefined | Promise<ImportedEntry | undefined>,
  ): Promise<void> {
    for (const [index, record] of records.entries()) {
      this.#parts.task.signal.throwIfAborted()
      try {
        const entry = await read(record, index)
        if (entry) this.#batch.push(entry)
        for (const { file } of entry?.medias ?? []) this.#bytes += file?.size ?? 0
      } catch (error) {
        this.leaveOut(`第 ${index + 1} 条日记未能导入`, error)
      }
      if (this.#batch.length >= entriesAtOnce || this.#bytes >= bytesAtOnce) await this.#writeSoon()
      await this.#breath()
      const { index: file, count: total } = this.#file
      this.#parts.task.tell({ done: file + (index + 1) / records.length, total })
    }
    await this.#writeSoon()
    await this.#writing
  }

  /** Reads files one by one, and goes on with the next where one is damaged. */
  async eachOf(files: readonly ArchivedFile[], read: (file: ArchivedFile) => Promise<void>): Promise<void> {
    for (const [index, file] of files.entries()) {
      this.#file = { index, count: files.length }
      try {
        await read(file)
      } catch (error) {
        this.leaveOut(`文件未能导入: ${file.path}`, error)
      }
    }
  }

  /** One record or file is lost, all others come in. Only a full disk and the person themself end everything. */
  leaveOut(what: string, error?: unknown): void {
    this.#parts.task.signal.throwIfAborted()
    const reason = error === undefined ? undefined : reasonOf(error)
    if (reason === 'errorNoSpace') throw error
    this.leftOut++
    const { message } = (error ?? {}) as Error
    this.say(reason ? `❌ ${what}: ${S[reason]} (${message})` : what)
  }

  /** Hears of what the text of a record shows and nobody has: who moves must know what stays behind. */
  lostInText(record: string): (address: string) => void {
    return (address) => this.leaveOut(`正文中的媒体未能导入: ${record} ${address}`)
  }

  /** Resolves when nothing is on its way to the disk any more. */
  async settle(): Promise<void> {
    await this.#writing?.catch(() => {})
  }

  async close(): Promise<void> {
    await this.settle()
    await this.#archive?.close()
  }

  async #writeSoon(): Promise<void> {
    await this.#writing
    this.#writing = this.#write()
    // It is told when somebody waits for it.
    this.#writing.catch(() => {})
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
      this.leaveOut(`日记未能导入: ${one.entry.id}`, error)
    }
  }

  #sum(added: readonly ReadyEntry[]): void {
    this.count += added.length
    for (const { medias } of added) this.mediaCount += medias.filter(({ media }) => media.file).length
  }

  async #ready(entries: readonly ImportedEntry[]): Promise<ReadyEntry[]> {
    const { db, source } = this.#parts
    const wanted = entries.flatMap((entry): WantedMedia[] => {
      const { id, known } = placeOf(db, entry, source)
      const isKnown = known !== undefined
      const ofComments = (entry.comments ?? []).flatMap(({ id: owner, medias = [] }) =>
        medias.map((media) => ({ media, owner, isKnown })),
      )
      return [...(entry.medias ?? []).map((media) => ({ media, owner: id, isKnown })), ...ofComments]
    })
    const kept = await this.#medias.keep(wanted)
    const keptOf = (medias: ImportedEntry['medias'] = []): KeptMedia[] =>
      medias.flatMap((media) => kept.get(media) ?? [])
    return entries.map((entry) => ({
      entry,
      tagIds: this.#tags.idsOf(entry.tags ?? []),
      medias: keptOf(entry.medias),
      mediasOfComments: new Map((entry.comments ?? []).map(({ id, medias }) => [id, keptOf(medias)])),
    }))
  }
}
