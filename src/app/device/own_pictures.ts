import { nameOf } from '#common/files/name_of.ts'
import { now } from '#common/time/clock.ts'

/** The name of a picture that the diary makes of one of its pages. */
export const newPagePictureName = (): string => `VomoDiary_${now()}.png`

/** Pictures of its pages, photos of its camera, and those of entries, as `new_file_names.ts` of the core calls them. */
const ownNames = /^(VomoDiary_|IMG_\d{13}\b|\d{4}_\d+_\d+_(.+_)?\d{13}\b)/

/** Whether the diary has put a picture of the album there itself: nobody looks for it to write about it. */
export const isOwnPicture = (path: string): boolean => ownNames.test(nameOf(path))
