import { fileNameOf } from '#common/files/file_name_of.ts'
import type { DiaryMedia } from './diary_media.ts'

/** Returns the key by which an entry's text refers to a photo or other media, or an empty string if the media has no key. */
export const mediaKeyOf = ({ extraInfo }: DiaryMedia): string => extraInfo?.name ?? ''

/**
 * Returns the photo or other media to which a key in an entry's text refers. Older media have no key and are found by their
 * path or file name.
 */
export function findMedia(medias: readonly DiaryMedia[], key: string): DiaryMedia | undefined {
  if (key === '') return undefined
  return (
    medias.find((media) => mediaKeyOf(media) === key) ??
    medias.find(({ path }) => path === key) ??
    medias.find(({ path }) => fileNameOf(path) === key)
  )
}

/** Whether two values describe the same photo or other media of an entry, even if a save has changed some of its data. */
export function isSameMedia(a: DiaryMedia, b: DiaryMedia): boolean {
  const [key, other] = [mediaKeyOf(a), mediaKeyOf(b)]
  return key === '' || other === '' ? a.path === b.path : key === other
}
