import { fileNameOf } from '#common/files/file_name_of.ts'
import { isMediaFileName } from '#common/records/media/media_file_name.ts'
import { now } from '#common/time/clock.ts'

/** Returns a file name for a screenshot of one of the app's pages. */
export const newScreenshotName = (): string => `VomoDiary_${now()}.png`

/**
 * Pattern for the file names of the app's own screenshots, photos taken in the app, merged live photos, and downloaded web
 * pictures, which are named by a hash.
 */
const ownNames = /^(VomoDiary_|IMG_\d{13}\b|livephoto_\d{13}\b|[\da-f]{32}\.)/

/** Whether the app itself has saved this picture to the album. Such pictures aren't suggested when the user adds photos. */
export function isSavedByApp(path: string): boolean {
  const name = fileNameOf(path)
  return ownNames.test(name) || isMediaFileName(name)
}
