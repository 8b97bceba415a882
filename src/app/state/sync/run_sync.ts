import { core } from '#app/bridge/core.ts'
import { withLoading } from '#app/layers/loading.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import type { SyncType } from '#common/records/sync/sync_type.ts'
import { S } from '#common/texts/s.ts'

/** Begins what the person asks for, or says why it doesn't. How it ends, `follow_syncs.ts` tells. */
export async function runSync(...request: Parameters<typeof core.sync.start>): Promise<void> {
  const hindrance = await core.sync.start(...request)
  if (hindrance !== null) ToastHelper.showToast(hindrance)
}

/** Says whether a place answers to its settings. */
export async function checkSyncConfigHealth(type: SyncType): Promise<void> {
  const { words } = await withLoading(S.pleaseWait, () => core.sync.checkConfig(type))
  ToastHelper.showToast(words)
}

/** Fetches a file again that is missing here, or is broken. */
export async function reSyncImage(path: string, thumbnailPath: string | null): Promise<void> {
  const { words } = await withLoading('', () => core.sync.repairMedia(path, thumbnailPath))
  ToastHelper.showToast(words)
}
