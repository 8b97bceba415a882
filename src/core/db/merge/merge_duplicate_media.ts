import { extname } from 'node:path'
import { withoutExtension } from '#common/files/without_extension.ts'
import { hardLinkUnderNewName } from '#core/db/media/hard_link_under_new_name.ts'
import { linkRenamedFile } from '#core/db/media/link_renamed_file.ts'
import { mediaKeySql } from '#core/db/media/media_conditions.ts'
import { mediaAtPath } from '#core/db/media/read_medias.ts'
import { markAsReplaced } from '#core/db/media/replace_media_file.ts'
import type { TableStore } from '#core/db/table_store.ts'

interface Pair {
  readonly ours: string
  readonly theirs: string
}

const hasSameOwner = (one: string, other: string) =>
  `(${one}.diary <> '' AND ${one}.diary = ${other}.diary OR ${one}.comment <> '' AND ${one}.comment = ${other}.comment)`

/**
 * Returns an SQL condition: whether the database `where` has no picture with this path in the same entry or comment. If one
 * device has both paths of a pair, the user has added the picture twice.
 */
const isMissingIn = (row: string, where: string) =>
  `NOT EXISTS (SELECT 1 FROM ${where}.diary_media AS same WHERE same.path = ${row}.path AND ${hasSameOwner('same', row)})`

const pairs = `
  SELECT ours.path AS ours, theirs.path AS theirs
  FROM batch.diary_media AS theirs CROSS JOIN main.diary_media AS ours ON ${hasSameOwner('ours', 'theirs')}
  WHERE ours.path <> theirs.path AND ours.deleted = 0 AND theirs.deleted = 0 AND ours.size > 0
    AND (ours.name, ours.size, ours.create_time, ours.position) = (theirs.name, theirs.size, theirs.create_time, theirs.position)
    AND ${isMissingIn('theirs', 'main')} AND ${isMissingIn('ours', 'source')}`

/**
 * Whether the path `one` is kept for a picture that has two paths. All devices must keep the same path. The longer one says
 * more about the picture, and no other picture uses it.
 */
const isPreferred = (one: string, other: string) =>
  one.length === other.length ? one > other : one.length > other.length

/**
 * Finds pictures that were imported into the same entry on both devices, under different paths. Must run before rows are
 * copied.
 */
export const findDuplicateMedia = (here: TableStore): readonly Pair[] => here.all<Pair>(pairs)

/**
 * Keeps only one path for each pair of duplicate pictures. Must run after rows were copied. `renamedPaths` has the new paths of
 * this device's media that were renamed meanwhile. Returns the removed paths, each with the path that replaces it.
 */
export function mergeDuplicateMedia(
  here: TableStore,
  pairs: readonly Pair[],
  renamedPaths: ReadonlyMap<string, string>,
): ReadonlyMap<string, string> {
  const replacedPaths = new Map<string, string>()
  for (const { ours: originalPath, theirs } of pairs) {
    const ours = renamedPaths.get(originalPath) ?? originalPath
    const [from, to] = isPreferred(ours, theirs) ? [theirs, ours] : [ours, theirs]
    const [old, next] = [mediaAtPath(here, from), mediaAtPath(here, to)]
    if (!old || !next || old.deleted || next.deleted || old.diary !== next.diary) continue
    if (from === ours) hardLinkUnderNewName(here.imageFolder, from, to)
    markAsReplaced(here, old, to)
    replacedPaths.set(from, to)
  }
  return replacedPaths
}

interface RenamedMedia {
  readonly path: string
  readonly own: string
  /** Size of the file at the path `own`. */
  readonly size: number
}

const renamedOnBothDevices = `
  WITH owners AS (SELECT DISTINCT coalesce(nullif(diary, ''), comment) AS owner FROM batch.diary_media WHERE deleted = 0)
  SELECT old.path, own.path AS own, own.size FROM owners
  CROSS JOIN main.diary_media AS own ON (own.diary = owner OR own.comment = owner) AND own.path GLOB '*_*-[0-9]*'
  CROSS JOIN main.diary_media AS old ON old.diary = owner OR old.comment = owner
  WHERE old.deleted = 0 AND own.deleted = 0 AND old.path <> own.path AND ${mediaKeySql('old')} = ${mediaKeySql('own')}`

/**
 * Removes photos that exist twice in an entry. Two devices had different photos with the same path, synced at the same time,
 * and each renamed its own photo. So each device received the other one's photo under its old and its new path. The row with
 * the old path is marked as replaced.
 */
export function mergeMediaRenamedOnBothDevices(db: TableStore): void {
  for (const { path, own, size } of db.all<RenamedMedia>(renamedOnBothDevices)) {
    const old = mediaAtPath(db, path)
    if (!old || !own.startsWith(`${withoutExtension(path)}_`) || !own.endsWith(extname(path))) continue
    linkRenamedFile(db.imageFolder, path, { path: own, size })
    markAsReplaced(db, old, own)
  }
}
