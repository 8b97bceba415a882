import { core } from '#app/bridge/core.ts'
import { withLoading } from '#app/layers/loading.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { syncOrToast } from '#app/layers/toast_on_failure.ts'
import type { SyncType } from '#common/records/sync/sync_type.ts'
import { S } from '#common/texts/s.ts'

/** Begins what the person asks for, or says why it doesn't. How it ends, `follow_syncs.ts` tells. */
export async function beginSync(start: () => Promise<string | null>): Promise<void> {
  await syncOrToast(async () => {
    const hindrance = await start()
    if (hindrance !== null) ToastHelper.showToast(hindrance)
  })
}

/** The same for a sync with one of the places. */
export const runSync = (...request: Parameters<typeof core.sync.start>): Promise<void> =>
  beginSync(() => core.sync.start(...request))

/** Says whether a place answers to its settings. */
export const checkSyncConfigHealth = (type: SyncType): Promise<void> =>
  tellAnswer(S.pleaseWait, () => core.sync.checkConfig(type))

/** Fetches a file again that is missing here, or is broken. */
export const reSyncImage = (path: string, thumbnailPath: string | null): Promise<void> =>
  tellAnswer('', () => core.sync.repairMedia(path, thumbnailPath))

async function tellAnswer(text: string, ask: () => Promise<{ readonly words: string }>): Promise<void> {
  await syncOrToast(async () => ToastHelper.showToast((await withLoading(text, ask)).words))
}
