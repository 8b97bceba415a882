import { MediaGroupData } from '#common/records/media/media_group_data.ts'
import type { Insert } from './insert.ts'

/** The group that an embed shows, if it can be read. An older text has single pictures, each of which is a group of one. */
export function mediaGroupOf(embed: Exclude<Insert['insert'], string>): MediaGroupData | undefined {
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
