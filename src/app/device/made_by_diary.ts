import { fileNameOf } from '#common/files/file_name_of.ts'
import { isMediaFileName } from '#common/records/media/media_file_name.ts'
import { now } from '#common/time/clock.ts'

/** The name of a picture that the diary makes of one of its pages. */
export const newPagePictureName = (): string => `VomoDiary_${now()}.png`

/** Pictures of its pages, and photos of its camera. */
const ownNames = /^(VomoDiary_|IMG_\d{13}\b)/

/** Whether the diary has put a picture of the album there itself: nobody looks for it to write about it. */
export function isMadeByDiary(path: string): boolean {
  const name = fileNameOf(path)
  return ownNames.test(name) || isMediaFileName(name)
}
