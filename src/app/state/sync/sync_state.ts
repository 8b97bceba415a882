import { onCoreEvent } from '#app/bridge/core.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { latestJobOf, latestJobs } from '#app/bridge/latest_jobs.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import {
  hasUnsyncedChangesKey,
  type SyncStateInfo,
  syncJobKind,
  syncStateOf,
} from '#common/records/sync/sync_job.ts'

/** What the sync button shows. It is always computed from what the core reports. */
class SyncState extends Notifier<SyncStateInfo> {
  /** Id of the last successful sync whose result the user has seen. */
  #seenSync: number | undefined

  build(): SyncStateInfo {
    let isBuilt = false
    const update = () => {
      if (isBuilt) this.state = this.#current()
    }
    this.ref.onDispose(latestJobs.subscribe(update))
    this.ref.onDispose(onCoreEvent('settingChanged', ({ key }) => key === hasUnsyncedChangesKey && update()))
    isBuilt = true
    return this.#current()
  }

  /** Called when the user has seen the result of a sync. A success is shown only once. A failure stays until the next sync. */
  noteSeen(): void {
    if (this.state.status !== 'success') return
    this.#seenSync = latestJobOf(syncJobKind)?.id
    this.state = this.#current()
  }

  #current(): SyncStateInfo {
    const state = syncStateOf(latestJobOf(syncJobKind), KVHelper.get(hasUnsyncedChangesKey) === true)
    const wasSeen = state.status === 'success' && latestJobOf(syncJobKind)?.id === this.#seenSync
    return wasSeen ? { needSyncing: false, status: 'idle' } : state
  }
}

export const syncStateProvider = notifierProvider('syncStateProvider', () => new SyncState())
