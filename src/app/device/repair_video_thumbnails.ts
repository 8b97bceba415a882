import { BugHelper } from '#app/bridge/bug_helper.ts'
import { core } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { media } from '#app/bridge/media.ts'
import { withLoading } from '#app/layers/loading.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { errorText } from '#common/errors/error_text.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { S } from '#common/texts/s.ts'
import { VideoThumbnailHelper } from './video_thumbnail_helper.ts'

const isDone = 'legacy_video_thumbnail_path_repair_v1'

let repairing: Promise<string> | undefined

/**
 * Gives films of earlier versions the still pictures that they have lost. Once is enough for each device, until it gets
 * another diary's entries: `again` looks anew.
 */
export async function repairVideoThumbnails({ again = false } = {}): Promise<void> {
  if (!again && KVHelper.get(isDone) === true) return
  // The next start tries again.
  await repair().catch((error) => BugHelper.report(error))
}

/** The same for somebody who waits for it. */
export async function repairThumbnailsNow(): Promise<void> {
  await withLoading(S.repairLegacyVideoThumbnailInProgress, () =>
    repair().then(ToastHelper.showToast, (error) => {
      BugHelper.report(error)
      ToastHelper.showToast(S.repairLegacyVideoThumbnailFailed(errorText(error)))
    }),
  )
}

/** Makes stills for all films that never had one. */
export async function makeMissingThumbnails(): Promise<void> {
  await withLoading(S.generateThumbnailInProgress, async () => {
    try {
      const films = await core.media.filmsWithoutStill()
      await makeStills(films)
      ToastHelper.showToast(films.length === 0 ? S.noVideoNeedsThumbnail : S.generateThumbnailSuccess)
    } catch (error) {
      BugHelper.report(error)
      ToastHelper.showToast(S.generateThumbnailFailed(errorText(error)))
    }
  })
}

/** One at a time. It answers in words what was done. */
function repair(): Promise<string> {
  repairing ??= (async () => {
    const { found, withoutStill } = await core.media.repairStills()
    const made = await makeStills(withoutStill)
    void KVHelper.put(isDone, true)
    return S.repairLegacyVideoThumbnailSuccess(found + made, found, made)
  })().finally(() => {
    repairing = undefined
  })
  return repairing
}

/** Answers how many could be made: the browser doesn't know every kind of film. */
async function makeStills(films: readonly string[]): Promise<number> {
  let made = 0
  for (const film of films) {
    const still = await VideoThumbnailHelper.getThumbnail(media.url(film), fileNameOf(film))
    if (!still) continue
    await core.media.giveStill(film, still)
    made++
  }
  return made
}
