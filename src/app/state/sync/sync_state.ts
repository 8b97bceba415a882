import { onCoreEvent } from '#app/bridge/core.ts'
import { jobOf, jobs } from '#app/bridge/jobs.ts'
import { KVHelper } from '#app/bridge/kv_helper.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { syncJob, syncStateOf, syncWaitingKey } from '#common/records/sync/sync_job.ts'
import { SyncStateInfo } from '#common/records/sync/sync_state_info.ts'

/** What the sync button shows. It only repeats what the core says: there is no second truth about a sync that runs. */
class SyncState extends Notifier<SyncStateInfo> {
  /** The successful run that the person has looked at. */
  #seen: number | undefined

  build(): SyncStateInfo {
    let isBuilt = false
    const follow = () => {
      if (isBuilt) this.state = this.#current()
    }
    this.ref.onDispose(jobs.subscribe(follow))
    this.ref.onDispose(onCoreEvent('settingChanged', ({ key }) => key === syncWaitingKey && follow()))
    isBuilt = true
    return this.#current()
  }

  /** A success is news only once; a failure stays until the next run. */
  noteSeen(): void {
    if (this.state.status !== 'success') return
    this.#seen = jobOf(syncJob)?.id
    this.state = this.#current()
  }

  #current(): SyncStateInfo {
    const state = syncStateOf(jobOf(syncJob), KVHelper.get(syncWaitingKey) === true)
    const isOld = state.status === 'success' && jobOf(syncJob)?.id === this.#seen
    return isOld ? SyncStateInfo.of({}) : state
  }
}

export const syncStateProvider = notifierProvider('syncStateProvider', () => new SyncState())
