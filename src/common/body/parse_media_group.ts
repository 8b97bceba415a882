import { MediaGroupData } from '#common/records/media/media_group_data.ts'
import type { BodyInsert } from './body_inserts.ts'

/**
 * Returns the group of photos or other media that an embed contains, or undefined if it can't be read. A single image, as older
 * entries contain it, is returned as a group of one.
 */
export function parseMediaGroup(embed: Exclude<BodyInsert['insert'], string>): MediaGroupData | undefined {
  const { image } = embed
  if (typeof image === 'string') {
    return MediaGroupData.of({ mediaKeys: [image], mediaType: 'image', layoutTemplate: 'c1_full' })
  }
  try {
    return MediaGroupData.fromString(String(embed['media-group']))
  } catch {
    return undefined
  }
}
