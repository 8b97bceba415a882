import { diaryMediaTable } from '#common/tables/diary_media_table.ts'
import { nameAgain } from '#core/db/media/name_again.ts'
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

/**
 * Both devices have taken in the same archive, and on one of them its picture found its name taken. It goes on under one of the
 * two names. Goes before the rows of the other device are taken over; answers the names that were left, and the ones after them.
 */
export function joinImported(here: TableStore): ReadonlyMap<string, string> {
  const left = new Map<string, string>()
  for (const { ours, theirs } of here.all<Pair>(pairs)) {
    if (left.has(ours)) continue
    if (isBetter(ours, theirs)) here.run('DELETE FROM there.diary_media WHERE path = ?', theirs)
    else {
      const row = here.row(diaryMediaTable, 'WHERE path = ?', ours)
      if (!row || !here.insertIfMissing(diaryMediaTable, { ...row, path: theirs })) continue
      nameAgain(here.imageFolder, ours, theirs)
      here.run('DELETE FROM main.diary_media WHERE path = ?', ours)
      left.set(ours, theirs)
    }
  }
  return left
}
