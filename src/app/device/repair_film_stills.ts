import { BugHelper } from '#app/bridge/bug_helper.ts'
import { core } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { media } from '#app/bridge/media.ts'
import { VideoThumbnailHelper } from './video_thumbnail_helper.ts'

const isDone = 'legacy_video_thumbnail_path_repair_v1'

let isRepairing = false

/**
 * Gives films of earlier versions the still pictures that they have lost. Once is enough for each device, until it gets
 * another diary's entries: `again` looks anew.
 */
export async function repairFilmStills({ again = false } = {}): Promise<void> {
  if (isRepairing || (!again && KVHelper.get(isDone) === true)) return
  isRepairing = true
  try {
    for (const film of await core.media.repairStills()) {
      const still = await VideoThumbnailHelper.getThumbnail(media.url(film), film.replace(/^.*[\\/]/, ''))
      if (still) await core.media.giveStill(film, still)
    }
    void KVHelper.put(isDone, true)
  } catch (error) {
    // The next start tries again.
    BugHelper.report(error)
  } finally {
    isRepairing = false
  }
}
