import { existsSync } from 'node:fs'
import { basename, join, parse } from 'node:path'
import pLimit from 'p-limit'
import { group } from '#common/collections/group.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import type { AppDb } from '#core/db/app_db.ts'
import type { ImportedMedia } from './imported_entry.ts'
import { keepMedia, ownName } from './keep_media.ts'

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

/**
 * Takes the files of media into the image folder. Whatever an entry has already is left out of the answer; a file of it
 * that is missing here comes back to its place.
 */
export async function keepMedias(
  db: AppDb,
  wanted: readonly WantedMedia[],
  onLost: (name: string, error: unknown) => void,
): Promise<ReadonlyMap<ImportedMedia, KeptMedia>> {
  const kept = new Map<ImportedMedia, KeptMedia>()
  const atOnce = pLimit(8)
  // Two of one name would not see each other if they came at the same time.
  const byName = group(wanted, ({ media }) => basename(media.name).toLowerCase())
  const keepAll = async (medias: readonly WantedMedia[]) => {
    for (const one of medias) {
      try {
        const found = await keepOne(db, one)
        if (found) kept.set(one.media, found)
      } catch (error) {
        onLost(one.media.name, error)
      }
    }
  }
  await Promise.all([...byName.values()].map((medias) => atOnce(keepAll, medias)))
  return kept
}

async function keepOne(db: AppDb, { media, owner, isKnown }: WantedMedia): Promise<KeptMedia | undefined> {
  if (isWebLink(media.name)) return { media, path: media.name, size: 0 }
  const { imageFolder } = db
  const name = ownName(media.name)
  if (!name) return undefined
  const { name: stem, ext } = parse(name)
  const isThis = (path: string) => path === name || (path.startsWith(`${stem}_`) && path.endsWith(ext))
  const here =
    isKnown && db.rows(diaryMediaTable, 'WHERE ? IN (diary, comment)', owner).find(({ path }) => isThis(path))
  if (here) {
    const isMissing = !existsSync(join(imageFolder, here.path))
    if (media.file && isMissing) await keepMedia(media.file, basename(here.path), imageFolder)
    return undefined
  }
  if (media.file) {
    return { media, path: await keepMedia(media.file, name, imageFolder), size: media.file.size }
  }
  // A picture that didn't come along must not show another one of its name.
  const isTaken = existsSync(join(imageFolder, name))
  return { media, path: isTaken ? `${stem}_${owner.slice(0, 8)}${ext}` : name, size: 0 }
}
