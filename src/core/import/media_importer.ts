import { existsSync, readdirSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { basename, join, parse } from 'node:path'
import pLimit from 'p-limit'
import { groupBy } from '#common/collections/group_by.ts'
import { classifyError } from '#common/errors/error_reason.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import { type DiaryMediaTableData, diaryMediaTable } from '#common/tables/media_table.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { inJsonArray } from '#core/db/entries/entry_conditions.ts'
import { fsyncFolder } from '#core/files/atomic_files.ts'
import { ensureFreeSpace } from '#core/files/free_space.ts'
import { safeFileName } from '#core/files/safe_file_name.ts'
import { deserializeError } from '#core/jobs/thread.ts'
import { pictureSize } from '#core/pictures/picture_size.ts'
import type { ExtractedFile, FileToExtract } from './archive/archive_thread.ts'
import type { ImportedMedia } from './imported_entry.ts'

/** An imported media file and the path under which it is stored. */
export interface CopiedMedia {
  readonly media: ImportedMedia
  readonly path: string
  readonly size: number
}

export interface MediaToImport {
  readonly media: ImportedMedia
  /** Id of the entry or comment that has the media file. */
  readonly owner: string
  /** Whether the database already has the entry to which the media file belongs. */
  readonly isKnown: boolean
}

interface Options {
  readonly signal: AbortSignal
  readonly extractInto: (
    folder: string,
    wanted: readonly FileToExtract[],
  ) => Promise<readonly ExtractedFile[]>
  /** Called for each media file that isn't imported. `error` is undefined if the archive doesn't contain the file. */
  readonly onSkipped: (name: string, error?: unknown) => void
}

interface Plan {
  readonly media: ImportedMedia
  readonly owner: string
  /** Name that the media file gets in the image folder, unless a different picture has it. */
  readonly name: string
  /** Whether the database already has the row of this media file, so that only the file is missing. */
  readonly hasRow: boolean
}

const limit = pLimit(8)

/** Some disks treat names as equal that differ only in upper and lower case. */
const ignoreCase = (name: string) => name.toLowerCase()

/** Copies media files from the archive into the image folder. */
export class MediaImporter {
  readonly #db: AppDb
  readonly #options: Options
  /**
   * Names of the files in the image folder, read only once. Asking the disk for each media file would take longer than writing
   * its row.
   */
  #names: Set<string> | undefined

  constructor(db: AppDb, options: Options) {
    this.#db = db
    this.#options = options
  }

  /**
   * Copies media files and returns those that need a new row. If an entry has the row already and only the file is missing, the
   * file is restored. If the disk is full or the user stops the import, all new files are deleted again.
   */
  async importFiles(wanted: readonly MediaToImport[]): Promise<ReadonlyMap<ImportedMedia, CopiedMedia>> {
    const { signal, onSkipped } = this.#options
    const known = mediasOf(
      this.#db,
      wanted.filter(({ isKnown }) => isKnown).map(({ owner }) => owner),
    )
    const plans: Plan[] = []
    for (const one of wanted) {
      const plan = planImport(this.#db, one, known.get(one.owner))
      if (plan) plans.push(plan)
    }
    const kept = new Map<ImportedMedia, CopiedMedia>()
    const added: string[] = []
    let end: unknown
    for (const { plan, extracted } of await this.#extract(plans)) {
      const { media, hasRow } = plan
      if ('fault' in extracted) {
        const error = deserializeError(extracted.fault)
        if (classifyError(error) === 'errorNoSpace') end = error
        else if (!signal.aborted) onSkipped(media.name, error)
      } else {
        if (extracted.isNew) added.push(extracted.path)
        if (!hasRow) kept.set(media, { media, path: extracted.path, size: media.file?.size ?? 0 })
      }
    }
    const { imageFolder } = this.#db
    if (added.length > 0) await fsyncFolder(imageFolder)
    if (signal.aborted) end = signal.reason
    if (end !== undefined) {
      for (const path of added) await rm(join(imageFolder, path), { force: true })
      throw end
    }
    for (const path of added) this.#names?.add(ignoreCase(path))
    await this.#addSizes(kept)
    // Must run after the available files are copied: a file that the archive lacks must not get the name of one of them.
    for (const plan of plans) {
      if (plan.media.file) continue
      if (!plan.hasRow) kept.set(plan.media, { media: plan.media, path: this.#nameForMissing(plan), size: 0 })
      if (!isWebLink(plan.name)) onSkipped(plan.name)
    }
    return kept
  }

  /**
   * Adds the width and height of pictures that are shown in a text. Without them the text shows a picture cropped to a square.
   */
  async #addSizes(kept: Map<ImportedMedia, CopiedMedia>): Promise<void> {
    const shown = [...kept].filter(([media]) => media.extraInfo && MediaType.isPhoto(media.mediaType))
    await limit.map(shown, async ([media, one]) => {
      const size = await pictureSize(join(this.#db.imageFolder, one.path))
      const extraInfo = DiaryMediaExtra.of({ ...media.extraInfo, ...size })
      kept.set(media, { ...one, media: { ...media, extraInfo } })
    })
  }

  async #extract(plans: readonly Plan[]) {
    const { imageFolder } = this.#db
    const available = plans.flatMap((plan) => (plan.media.file ? { plan, file: plan.media.file.packed } : []))
    if (available.length === 0) return []
    await ensureFreeSpace(
      imageFolder,
      available.reduce((sum, { file }) => sum + file.size, 0),
    )
    const wanted = available.map(({ plan, file }) => ({ file, name: plan.name }))
    const extracted = await this.#options.extractInto(imageFolder, wanted)
    return available.map(({ plan }, index) => ({ plan, extracted: extracted[index] as ExtractedFile }))
  }

  /**
   * Returns the name for a media file that the archive doesn't contain. If a picture of this name exists, the missing file
   * needs another name. Otherwise the entry would show that picture.
   */
  #nameForMissing({ name, owner }: Plan): string {
    this.#names ??= new Set(readdirSync(this.#db.imageFolder).map(ignoreCase))
    return isWebLink(name) || !this.#names.has(ignoreCase(name)) ? name : nameOfOwner(name, owner)
  }
}

/** Returns all media rows of these entries and comments, grouped by entry or comment id. */
function mediasOf(db: AppDb, owners: readonly string[]) {
  const ids = JSON.stringify([...new Set(owners)])
  const rows = db.rows(diaryMediaTable, `WHERE diary ${inJsonArray} OR comment ${inJsonArray}`, ids, ids)
  return groupBy(rows, ({ diary, comment }) => diary || comment)
}

/** Returns how to import a media file, or undefined if there is nothing to import because the entry already has it. */
function planImport(
  db: AppDb,
  { media, owner }: MediaToImport,
  known: readonly DiaryMediaTableData[] = [],
): Plan | undefined {
  if (isWebLink(media.name)) return { media, owner, name: media.name, hasRow: false }
  const name = validFileName(media.name)
  if (!name) return undefined
  const existing = known.find(({ path }) => matchesName(path, media.videoOf ?? name))
  if (existing && media.videoOf !== undefined) return undefined
  if (!existing)
    return {
      media,
      owner,
      name: isExpectedFromOtherDevice(db, name) ? nameOfOwner(name, owner) : name,
      hasRow: false,
    }
  const isMissing = !existsSync(join(db.imageFolder, existing.path))
  return isMissing ? { media, owner, name: basename(existing.path), hasRow: true } : undefined
}

/** Whether the database has a photo of this name whose file hasn't arrived from another device yet. */
const isExpectedFromOtherDevice = (db: AppDb, name: string): boolean =>
  db.get('SELECT 1 FROM diary_media WHERE path = ?', name) !== undefined &&
  !existsSync(join(db.imageFolder, name))

function nameOfOwner(name: string, owner: string): string {
  const { name: stem, ext } = parse(name)
  return `${stem}_${owner.slice(0, 8)}${ext}`
}

/**
 * Whether a stored path belongs to an imported file of this name. The import may have added something to the name, for example
 * a part of the checksum.
 */
function matchesName(path: string, name: string): boolean {
  const { name: stem, ext } = parse(name)
  return path === name || (path.startsWith(`${stem}_`) && path.endsWith(ext))
}

/** Returns a valid file name for the last part of a path, or undefined if it has none. */
function validFileName(path: string): string | undefined {
  const name = fileNameOf(path)
  return ['', '.', '..'].includes(name) ? undefined : safeFileName(name)
}
