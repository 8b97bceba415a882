import type { ChosenFile } from '#common/files/chosen_file.ts'
import { VideoThumbnailHelper } from './video_thumbnail_helper.ts'
import { mediaDuration } from './with_loaded_media.ts'

/**
 * Reads what only a browser can find out: the duration of a recording or video, and a video's thumbnail. Returns an empty
 * object for other files.
 */
export async function readDurationAndThumbnail(
  kind: string | undefined,
  source: Blob | string,
  name: string,
): Promise<Pick<ChosenFile, 'duration' | 'thumbnailPath'>> {
  if (kind === 'audio') return { duration: await mediaDuration(source) }
  if (kind !== 'video') return {}
  const [duration, thumbnailPath] = await Promise.all([
    mediaDuration(source),
    VideoThumbnailHelper.getThumbnail(source, name),
  ])
  return { duration, thumbnailPath: thumbnailPath || null }
}
