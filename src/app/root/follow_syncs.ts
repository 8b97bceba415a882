import { core, onCoreEvent } from '#app/bridge/core.ts'
import { jobOf, jobs } from '#app/bridge/jobs.ts'
import { keepAwake } from '#app/device/keep_awake.ts'
import { layers } from '#app/layers/layers.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { openPlaceSettings } from '#app/state/sync/open_place_settings.ts'
import { syncStateProvider } from '#app/state/sync/sync_state.ts'
import { type SyncOutcome, syncJob } from '#common/records/sync/sync_job.ts'
import { S } from '#common/texts/s.ts'

/**
 * Says how a sync has ended, where nobody else does, and asks for one when the diary is put away or taken up again with
 * something in it that no other device has.
 */
export function followSyncs(container: ProviderContainer): () => void {
  const stop = onCoreEvent('jobChanged', ({ kind, status, result }) => {
    if (kind === syncJob.name && status === 'done') void tell(result as SyncOutcome)
  })
  // A phone that falls asleep would end it.
  let letSleep: (() => void) | undefined
  const stayAwake = jobs.subscribe(() => {
    const isSyncing = jobOf(syncJob)?.status === 'running'
    if (isSyncing) letSleep ??= keepAwake()
    else {
      letSleep?.()
      letSleep = undefined
    }
  })
  const syncIfWaiting = () => {
    if (container.read(syncStateProvider).needSyncing) void core.sync.syncIfDue().catch(() => {})
  }
  document.addEventListener('visibilitychange', syncIfWaiting)
  return () => {
    stop()
    stayAwake()
    letSleep?.()
    document.removeEventListener('visibilitychange', syncIfWaiting)
  }
}

/** Two syncs in a row, as after a double tap, find the same fault. */
let isAsking = false

async function tell({ deed, type, succeeded, asked, reconfigure, words }: SyncOutcome): Promise<void> {
  if (!reconfigure) {
    // The button tells of a whole sync that went well.
    if (asked && !(succeeded && deed === 'sync')) ToastHelper.showToast(words)
    return
  }
  // Somebody who is writing sees it on the first page, early enough.
  if (isAsking || (!asked && layers.canPop)) return
  isAsking = true
  const mends = await NavigationHelper.showWarn({
    title: S.syncConfigExpiredTitle,
    content: words,
    confirm: S.reconfigureAction,
  })
  isAsking = false
  if (mends) openPlaceSettings(type)
}
