import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { syncOrToast } from '#app/layers/toast_on_failure.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import type { SyncType } from '#common/records/sync/sync_service_titles.ts'
import { S } from '#common/texts/s.ts'

/**
 * Calls `start`, which starts a sync. If that isn't possible, a toast says why. `show_sync_results.ts` tells the user how the
 * sync has ended.
 */
export async function startSyncOrToast(start: () => Promise<string | null>): Promise<void> {
  await syncOrToast(async () => {
    const reason = await start()
    if (reason !== null) ToastHelper.showToast(reason)
  })
}

/** Starts a sync with one of the configured services. If that isn't possible, a toast says why. */
export const startConfiguredSync = (...request: Parameters<typeof core.sync.start>): Promise<void> =>
  startSyncOrToast(() => core.sync.start(...request))

/** Tests the settings of a sync service and shows the result in a toast. */
export const checkSyncConfigHealth = (type: SyncType): Promise<void> =>
  showResult(S.pleaseWait, () => core.sync.checkConfig(type))

/** Downloads a media file again that is missing or damaged. */
export const reSyncImage = (path: string, thumbnailPath: string | null): Promise<void> =>
  showResult('', () => core.sync.repairMedia(path, thumbnailPath))

async function showResult(text: string, run: () => Promise<{ readonly message: string }>): Promise<void> {
  await syncOrToast(async () => ToastHelper.showToast((await withLoadingCover(text, run)).message))
}
