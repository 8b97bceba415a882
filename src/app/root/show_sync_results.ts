import { onCoreEvent } from '#app/bridge/core.ts'
import { layers } from '#app/layers/layers.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { openSyncServiceSettings } from '#app/state/sync/open_sync_service_settings.ts'
import { type SyncOutcome, syncJobKind } from '#common/records/sync/sync_job.ts'
import { S } from '#common/texts/s.ts'

/** Tells the user how a sync has ended, unless the sync button already shows it. */
export function showSyncResults(): () => void {
  return onCoreEvent('jobChanged', ({ kind, status, result }) => {
    if (kind === syncJobKind.name && status === 'done') void reportOutcome(result as SyncOutcome)
  })
}

/**
 * Whether the user is being asked to set up the sync again. Two syncs in a row can fail for the same reason, but the question
 * appears only once.
 */
let isAsking = false

async function reportOutcome({
  action,
  type,
  succeeded,
  isStartedByUser,
  reconfigure,
  message,
}: SyncOutcome): Promise<void> {
  if (!reconfigure) {
    // The sync button already shows when a complete sync has succeeded.
    if (isStartedByUser && !(succeeded && action === 'sync')) ToastHelper.showToast(message)
    return
  }
  // If the user is on another page and hasn't started the sync, the error isn't urgent. The sync button on the home page shows
  // it.
  if (isAsking || (!isStartedByUser && layers.canPop)) return
  isAsking = true
  const wantsToReconfigure = await NavigationHelper.showWarn({
    title: S.syncConfigExpiredTitle,
    content: message,
    confirm: S.reconfigureAction,
  })
  isAsking = false
  if (wantsToReconfigure) openSyncServiceSettings(type)
}
