import { existsSync, statSync } from 'node:fs'
import { extname, join } from 'node:path'
import type { DiaryMedia } from '#common/records/media/diary_media.ts'
import { fileNameFromMediaPath } from './file_name_from_media_path.ts'
import { hardLinkUnderNewName } from './hard_link_under_new_name.ts'

/**
 * Gives the file of a photo the name that another device has given to the photo. That device may never have had the file, so
 * this can be the only copy. Does nothing if the file at the old path has another size than the renamed photo: then it is a
 * different photo, or the other device has made the photo smaller.
 */
export function linkRenamedFile(
  imageFolder: string,
  oldPath: string,
  { path, size }: Pick<DiaryMedia, 'path' | 'size'>,
): void {
  const [file, renamed] = [oldPath, path].map((name) => join(imageFolder, fileNameFromMediaPath(name))) as [
    string,
    string,
  ]
  if (size === 0 || extname(file) !== extname(renamed) || existsSync(renamed)) return
  if (existsSync(file) && statSync(file).size === size) hardLinkUnderNewName(imageFolder, oldPath, path)
}
