import { extname } from 'node:path'
import { isWebLink } from '#common/files/is_web_link.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { linkUnderNewPath } from './link_under_new_path.ts'

/** An entry or a comment; the other one is null. */
export type MediaOwner = Pick<DiaryMedia, 'diary' | 'comment'>

/** Other devices write an empty text for the one that is missing. */
export const belongsTo = "ifnull(diary, '') = ifnull(?, '') AND ifnull(comment, '') = ifnull(?, '')"

/**
 * A row is known by its path, and the same picture may stand in two entries, or twice in one. Each keeps a row of its
 * own: a file gets a second name, and a link of the web something behind its #. Also what lies in the recycle bin has
 * its path still. `paths` are those that the owner has already.
 */
export function uniquePath(
  db: TableStore,
  path: string,
  { diary, comment }: MediaOwner,
  paths: ReadonlySet<string>,
): string {
  const isTaken = (own: string) =>
    paths.has(own) ||
    db.get(`SELECT 1 FROM diary_media WHERE path = ? AND NOT (${belongsTo})`, own, diary, comment)
  const own = firstFree(path, { diary, comment }, isTaken)
  if (own !== path && !isWebLink(path)) linkUnderNewPath(db.imageFolder, path, own)
  return own
}

/** The path itself, or the first one like it that nobody has; it tells whose it is. */
export function firstFree(
  path: string,
  { diary, comment }: MediaOwner,
  isTaken: (path: string) => unknown,
): string {
  if (!isTaken(path)) return path
  const owner = (diary || comment || '').replace(/\W/g, '').slice(0, 8)
  const isOfWeb = isWebLink(path)
  const ending = isOfWeb ? '' : extname(path)
  // A name that is copied from copies again and again would else get too long for the disk.
  const first = path.slice(0, path.length - ending.length).replace(/([_#]\w{1,8}-\d+)+$/, '')
  const start = first + (isOfWeb ? '#' : '_')
  for (let count = 1; ; count++) {
    const own = `${start}${owner}-${count}${ending}`
    if (!isTaken(own)) return own
  }
}
