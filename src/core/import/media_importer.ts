import { existsSync, readdirSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { basename, join, parse } from 'node:path'
import pLimit from 'p-limit'
import { groupBy } from '#common/collections/group.ts'
import { reasonOf } from '#common/errors/error_reason.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { DiaryMediaExtra } from '#common/records/media/diary_media_extra.ts'
import { MediaType } from '#common/records/media/media_type.ts'
import { type DiaryMediaTableData, diaryMediaTable } from '#common/tables/diary_media_table.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { inJsonArray } from '#core/db/entries/entry_conditions.ts'
import { fsyncFolder } from '#core/files/atomic_files.ts'
import { ensureFreeSpace } from '#core/files/free_space.ts'
import { safeFileName } from '#core/files/safe_file_name.ts'
import { deserializeError } from '#core/jobs/thread.ts'
import { pictureSize } from '#core/pictures/picture_size.ts'
import type { FileToExtract, Taken } from './archive/archive_thread.ts'
import type { ImportedMedia } from './imported_entry.ts'

/** A media with the path under which it stands in the diary. */
export interface KeptMedia {
  readonly media: ImportedMedia
  readonly path: string
  readonly size: number
}

export interface WantedMedia {
  readonly media: ImportedMedia
  /** The id of the entry or the comment that has it. */
  readonly owner: string
  /** Whether that one stood in the diary before. */
  readonly isKnown: boolean
}

interface Options {
  readonly signal: AbortSignal
  readonly takeInto: (folder: string, wanted: readonly FileToExtract[]) => Promise<readonly Taken[]>
  /** Without an error when the archive lacks it. */
  readonly onLost: (name: string, error?: unknown) => void
}

interface Plan {
  readonly media: ImportedMedia
  readonly owner: string
  /** In the image folder, unless another picture stands there. */
  readonly name: string
  /** Whether the entry has it already, and only its file is missing. */
  readonly isRow: boolean
}

const atOnce = pLimit(8)

/** Some disks take two names for one that differ only by it. */
const inAnyCase = (name: string) => name.toLowerCase()

/** Takes the files of media into the image folder. */
export class MediaImporter {
  readonly #db: AppDb
  readonly #options: Options
  /** Of the files that lie in the folder: to ask the disk for each takes longer than to write its row. */
  #names: Set<string> | undefined

  constructor(db: AppDb, options: Options) {
    this.#db = db
    this.#options = options
  }

  /**
   * Whatever an entry has already is left out of the answer; a file of it that is missing here comes back to its place.
   * When the disk is full or the person stops it, no new file stays.
   */
  async keep(wanted: readonly WantedMedia[]): Promise<ReadonlyMap<ImportedMedia, KeptMedia>> {
    const { signal, onLost } = this.#options
    const known = mediasOf(
      this.#db,
      wanted.filter(({ isKnown }) => isKnown).map(({ owner }) => owner),
    )
    const plans: Plan[] = []
    for (const one of wanted) {
      const plan = planOf(this.#db, one, known.get(one.owner))
      if (plan) plans.push(plan)
    }
    const kept = new Map<ImportedMedia, KeptMedia>()
    const added: string[] = []
    let end: unknown
    for (const { plan, taken } of await this.#take(plans)) {
      const { media, isRow } = plan
      if ('fault' in taken) {
        const error = deserializeError(taken.fault)
        if (reasonOf(error) === 'errorNoSpace') end = error
        else if (!signal.aborted) onLost(media.name, error)
      } else {
        if (taken.isNew) added.push(taken.path)
        if (!isRow) kept.set(media, { media, path: taken.path, size: media.file?.size ?? 0 })
      }
    }
    const { imageFolder } = this.#db
    if (added.length > 0) await fsyncFolder(imageFolder)
    if (signal.aborted) end = signal.reason
    if (end !== undefined) {
      for (const path of added) await rm(join(imageFolder, path), { force: true })
      throw end
    }
    for (const path of added) this.#names?.add(inAnyCase(path))
    await this.#measure(kept)
    // After the others, whose names they must not bear.
    for (const plan of plans) {
      if (plan.media.file) continue
      if (!plan.isRow) kept.set(plan.media, { media: plan.media, path: this.#missingName(plan), size: 0 })
      if (!isWebLink(plan.name)) onLost(plan.name)
    }
    return kept
  }

  /** A text shows a photo in its own shape, and cuts it to a square where nobody knows that. */
  async #measure(kept: Map<ImportedMedia, KeptMedia>): Promise<void> {
    const shown = [...kept].filter(([media]) => media.extraInfo && MediaType.isPhoto(media.mediaType))
    await atOnce.map(shown, async ([media, one]) => {
      const size = await pictureSize(join(this.#db.imageFolder, one.path))
      const extraInfo = DiaryMediaExtra.of({ ...media.extraInfo, ...size })
      kept.set(media, { ...one, media: { ...media, extraInfo } })
    })
  }

  async #take(plans: readonly Plan[]) {
    const { imageFolder } = this.#db
    const brought = plans.flatMap((plan) => (plan.media.file ? { plan, file: plan.media.file.packed } : []))
    if (brought.length === 0) return []
    await ensureFreeSpace(
      imageFolder,
      brought.reduce((sum, { file }) => sum + file.size, 0),
    )
    const wanted = brought.map(({ plan, file }) => ({ file, name: plan.name }))
    const taken = await this.#options.takeInto(imageFolder, wanted)
    return brought.map(({ plan }, index) => ({ plan, taken: taken[index] as Taken }))
  }

  /** A picture that didn't come along must not show another one of its name. */
  #missingName({ name, owner }: Plan): string {
    this.#names ??= new Set(readdirSync(this.#db.imageFolder).map(inAnyCase))
    return isWebLink(name) || !this.#names.has(inAnyCase(name)) ? name : nameOfOwner(name, owner)
  }
}

/** All that entries and comments have, by their ids. */
function mediasOf(db: AppDb, owners: readonly string[]) {
  const ids = JSON.stringify([...new Set(owners)])
  const rows = db.rows(diaryMediaTable, `WHERE diary ${inJsonArray} OR comment ${inJsonArray}`, ids, ids)
  return groupBy(rows, ({ diary, comment }) => diary || comment)
}

/** What becomes of a media; nothing for one that is among those which its entry has already, with its file. */
function planOf(
  db: AppDb,
  { media, owner }: WantedMedia,
  known: readonly DiaryMediaTableData[] = [],
): Plan | undefined {
  if (isWebLink(media.name)) return { media, owner, name: media.name, isRow: false }
  const name = ownName(media.name)
  if (!name) return undefined
  const here = known.find(({ path }) => isCalled(path, media.filmOf ?? name))
  if (here && media.filmOf !== undefined) return undefined
  if (!here)
    return { media, owner, name: isAwaited(db, name) ? nameOfOwner(name, owner) : name, isRow: false }
  const isMissing = !existsSync(join(db.imageFolder, here.path))
  return isMissing ? { media, owner, name: basename(here.path), isRow: true } : undefined
}

/** Another photo has the name, whose file is still to come from another device. */
const isAwaited = (db: AppDb, name: string): boolean =>
  db.get('SELECT 1 FROM diary_media WHERE path = ?', name) !== undefined &&
  !existsSync(join(db.imageFolder, name))

function nameOfOwner(name: string, owner: string): string {
  const { name: stem, ext } = parse(name)
  return `${stem}_${owner.slice(0, 8)}${ext}`
}

/** Its file may bear a digest by now. */
function isCalled(path: string, name: string): boolean {
  const { name: stem, ext } = parse(name)
  return path === name || (path.startsWith(`${stem}_`) && path.endsWith(ext))
}

/** The name that a file gets in the diary, or nothing when its own is none. No way leads on from it. */
function ownName(path: string): string | undefined {
  const name = path.slice(path.search(/[^/\\]*$/))
  return ['', '.', '..'].includes(name) ? undefined : safeFileName(name)
}
