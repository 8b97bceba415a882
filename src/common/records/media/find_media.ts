import { fileNameOf } from '#common/files/file_name_of.ts'
import type { DiaryMedia } from './diary_media.ts'

/** The name by which an entry's body knows its media; the empty text when it has none. */
export const mediaKeyOf = ({ extraInfo }: DiaryMedia): string => extraInfo?.name ?? ''

/** The media that a body means by a key. Older ones have no names of their own and go by their files'. */
export function findMedia(medias: readonly DiaryMedia[], key: string): DiaryMedia | undefined {
  if (key === '') return undefined
  return (
    medias.find((media) => mediaKeyOf(media) === key) ??
    medias.find(({ path }) => path === key) ??
    medias.find(({ path }) => fileNameOf(path) === key)
  )
}

/** Whether two values tell of one and the same item of an entry, whatever a save has changed in it meanwhile. */
export function sameMedia(a: DiaryMedia, b: DiaryMedia): boolean {
  const [key, other] = [mediaKeyOf(a), mediaKeyOf(b)]
  return key === '' || other === '' ? a.path === b.path : key === other
}
