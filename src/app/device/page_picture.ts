import { nameOf } from '#common/files/name_of.ts'
import { now } from '#common/time/clock.ts'

const beginning = 'VomoDiary_'

/** The name of a picture that the diary makes of one of its pages. */
export const newPagePictureName = (): string => `${beginning}${now()}.png`

export const isPagePicture = (path: string): boolean => nameOf(path).startsWith(beginning)
