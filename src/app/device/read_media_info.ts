import type { ChosenFile } from '#common/files/chosen_file.ts'
import { durationOf } from './load_media.ts'
import { VideoThumbnailHelper } from './video_thumbnail_helper.ts'

/** What only a browser finds out of a sound or a film: how long it is, and how it looks. Of anything else nothing. */
export async function readMediaInfo(
  kind: string | undefined,
  source: Blob | string,
  name: string,
): Promise<Pick<ChosenFile, 'duration' | 'thumbnailPath'>> {
  if (kind === 'audio') return { duration: await durationOf(source) }
  if (kind !== 'video') return {}
  const [duration, still] = await Promise.all([
    durationOf(source),
    VideoThumbnailHelper.getThumbnail(source, name),
  ])
  return { duration, thumbnailPath: still || null }
}
