import { linkUnderNewPath } from '#core/db/media/link_under_new_path.ts'
import { mediaAt } from '#core/db/media/read_medias.ts'
import { markAsMoved } from '#core/db/media/replace_file.ts'
import type { TableStore } from '#core/db/table_store.ts'

interface Pair {
  readonly ours: string
  readonly theirs: string
}

const isOfOne = (one: string, other: string) =>
  `(${one}.diary <> '' AND ${one}.diary = ${other}.diary OR ${one}.comment <> '' AND ${one}.comment = ${other}.comment)`

/** Whoever has both was given it twice. */
const isAlone = (row: string, where: string) =>
  `NOT EXISTS (SELECT 1 FROM ${where}.diary_media AS same WHERE same.path = ${row}.path AND ${isOfOne('same', row)})`

const pairs = `
  SELECT ours.path AS ours, theirs.path AS theirs
  FROM there.diary_media AS theirs CROSS JOIN main.diary_media AS ours ON ${isOfOne('ours', 'theirs')}
  WHERE ours.path <> theirs.path AND ours.deleted = 0 AND theirs.deleted = 0 AND ours.size > 0
    AND (ours.name, ours.size, ours.create_time, ours.position) = (theirs.name, theirs.size, theirs.create_time, theirs.position)
    AND ${isAlone('theirs', 'main')} AND ${isAlone('ours', 'whole')}`

/** The longer name tells more of the picture, and is not taken by another one. */
const isBetter = (one: string, other: string) =>
  one.length === other.length ? one > other : one.length > other.length

/** Pictures of an entry that both devices have taken in, each under a name of its own. Goes before any row is taken over. */
export const findDuplicateImports = (here: TableStore): readonly Pair[] => here.all<Pair>(pairs)

/**
 * Goes behind it: such a picture goes on under one of the two names. `gaveWay`: some of ours have got others meanwhile. Answers
 * the names that were left, and those after them.
 */
export function mergeDuplicateImports(
  here: TableStore,
  pairs: readonly Pair[],
  gaveWay: ReadonlyMap<string, string>,
): ReadonlyMap<string, string> {
  const left = new Map<string, string>()
  for (const { ours: known, theirs } of pairs) {
    const ours = gaveWay.get(known) ?? known
    const [from, to] = isBetter(ours, theirs) ? [theirs, ours] : [ours, theirs]
    const [old, next] = [mediaAt(here, from), mediaAt(here, to)]
    if (!old || !next || old.deleted || next.deleted || old.diary !== next.diary) continue
    if (from === ours) linkUnderNewPath(here.imageFolder, from, to)
    markAsMoved(here, old, to)
    left.set(from, to)
  }
  return left
}
