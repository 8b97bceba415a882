import { existsSync } from 'node:fs'
import { rm } from 'node:fs/promises'
import { basename, join, parse } from 'node:path'
import pLimit from 'p-limit'
import { group } from '#common/collections/group.ts'
import { reasonOf } from '#common/errors/error_reason.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import type { AppDb } from '#core/db/app_db.ts'
import { ensureRoom } from '#core/files/ensure_room.ts'
import { syncFolder } from '#core/files/write_whole.ts'
import type { ImportedMedia } from './imported_entry.ts'
import { draftMedia, type MediaDraft, nameMedia, ownName } from './keep_media.ts'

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

/**
 * Takes the files of media into the image folder. Whatever an entry has already is left out of the answer; a file of it
 * that is missing here comes back to its place. When the disk is full or the person stops it, no new file stays.
 */
export async function keepMedias(
  db: AppDb,
  wanted: readonly WantedMedia[],
  { signal, onLost }: Options,
): Promise<ReadonlyMap<ImportedMedia, KeptMedia>> {
  const { imageFolder } = db
  const plans = wanted.flatMap((one) => planOf(db, one) ?? [])
  await ensureRoom(
    imageFolder,
    plans.reduce((sum, { media }) => sum + (media.file?.size ?? 0), 0),
  )
  const drafts = new Map<Plan, MediaDraft>()
  const kept = new Map<ImportedMedia, KeptMedia>()
  const added: string[] = []
  let end: unknown
  const each = async (some: readonly Plan[], work: (plan: Plan) => Promise<void>) => {
    for (const plan of some) {
      if (signal.aborted) end ??= signal.reason
      if (end) return
      try {
        await work(plan)
      } catch (error) {
        if (reasonOf(error) === 'errorNoSpace') end = error
        else if (!signal.aborted) onLost(plan.media.name, error)
      }
    }
  }
  const brought = plans.filter(({ media }) => media.file)
  const draft = async (plan: Plan) => {
    if (plan.media.file) drafts.set(plan, await draftMedia(plan.media.file, imageFolder, signal))
  }
  await Promise.all(brought.map((plan) => atOnce(each, [plan], draft)))
  const name = async (plan: Plan) => {
    const draft = drafts.get(plan)
    if (!draft) return
    const { path, isNew } = await nameMedia(draft, plan.name, imageFolder)
    drafts.delete(plan)
    if (isNew) added.push(path)
    if (!plan.isRow) kept.set(plan.media, { media: plan.media, path, size: draft.size })
  }
  // Two of one name would not see each other if they came at the same time.
  const byName = [...group(brought, ({ name }) => name.toLowerCase()).values()]
  await Promise.all(byName.map((same) => atOnce(each, same, name)))
  // After the others, whose names they must not bear.
  for (const plan of plans) {
    if (plan.media.file) continue
    kept.set(plan.media, { media: plan.media, path: missingName(plan, db), size: 0 })
    if (!isWebLink(plan.name)) onLost(plan.name)
  }
  if (added.length > 0) await syncFolder(imageFolder)
  if (end === undefined) return kept
  for (const { path } of drafts.values()) await rm(path, { force: true })
  for (const path of added) await rm(join(imageFolder, path), { force: true })
  throw end
}

/** What becomes of a media; nothing for one that its entry has already, with its file. */
function planOf(db: AppDb, { media, owner, isKnown }: WantedMedia): Plan | undefined {
  if (isWebLink(media.name)) return { media, owner, name: media.name, isRow: false }
  const name = ownName(media.name)
  if (!name) return undefined
  const { name: stem, ext } = parse(name)
  const isThis = (path: string) => path === name || (path.startsWith(`${stem}_`) && path.endsWith(ext))
  const here =
    isKnown && db.rows(diaryMediaTable, 'WHERE ? IN (diary, comment)', owner).find(({ path }) => isThis(path))
  if (!here) return { media, owner, name, isRow: false }
  const isMissing = media.file && !existsSync(join(db.imageFolder, here.path))
  return isMissing ? { media, owner, name: basename(here.path), isRow: true } : undefined
}

/** A picture that didn't come along must not show another one of its name. */
function missingName({ name, owner }: Plan, { imageFolder }: AppDb): string {
  if (isWebLink(name) || !existsSync(join(imageFolder, name))) return name
  const { name: stem, ext } = parse(name)
  return `${stem}_${owner.slice(0, 8)}${ext}`
}
