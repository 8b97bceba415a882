import { extname } from 'node:path'
import { isWebLink } from '#common/files/is_web_link.ts'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import type { TableStore } from '#core/db/table_store.ts'
import { hardLinkUnderNewName } from './hard_link_under_new_name.ts'

/** Id of the entry (`diary`) or of the comment to which a photo or other media belongs. The other field is null. */
export type MediaOwner = Pick<DiaryMedia, 'diary' | 'comment'>

/** SQL condition for the media of an entry or a comment. Other app versions store an empty string instead of null. */
export const belongsToOwner = "ifnull(diary, '') = ifnull(?, '') AND ifnull(comment, '') = ifnull(?, '')"

/**
 * Returns a path for a photo or other media that no other entry or comment uses, because the path is the key of a media row. If
 * `path` is taken, a file gets a second name by a hard link, and a web link gets a suffix after "#". Paths of deleted media and
 * those in `paths` count as taken, too.
 */
export function uniqueMediaPath(
  db: TableStore,
  path: string,
  { diary, comment }: MediaOwner,
  paths: ReadonlySet<string>,
): string {
  const isTaken = (own: string) =>
    paths.has(own) ||
    db.get(`SELECT 1 FROM diary_media WHERE path = ? AND NOT (${belongsToOwner})`, own, diary, comment)
  const own = firstFreePath(path, { diary, comment }, isTaken)
  if (own !== path && !isWebLink(path)) hardLinkUnderNewName(db.imageFolder, path, own)
  return own
}

/** Returns the path itself if it is free. Otherwise adds the start of the id of its entry or comment, and a number. */
export function firstFreePath(
  path: string,
  { diary, comment }: MediaOwner,
  isTaken: (path: string) => unknown,
): string {
  if (!isTaken(path)) return path
  const owner = (diary || comment || '').replace(/\W/g, '').slice(0, 8)
  const isOfWeb = isWebLink(path)
  const ending = isOfWeb ? '' : extname(path)
  // Remove the suffix that an earlier copy has got. Otherwise the file name would grow with each copy until it is too long for
  // the disk.
  const first = path.slice(0, path.length - ending.length).replace(/([_#]\w{1,8}-\d+)+$/, '')
  const start = first + (isOfWeb ? '#' : '_')
  for (let count = 1; ; count++) {
    const own = `${start}${owner}-${count}${ending}`
    if (!isTaken(own)) return own
  }
}
