import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { SyncStateInfo } from '#common/records/sync/sync_state_info.ts'

/** What the sync button on the home page shows. It begins anew with every start. */
export class SyncState extends Notifier<SyncStateInfo> {
  build(): SyncStateInfo {
    return SyncStateInfo.of({})
  }

  /** Something has changed that the next sync should carry. A sync that runs already has its own end. */
  setNeedSync(): void {
    if (this.state.status === 'syncing') return
    this.state = { ...this.state, needSyncing: true, status: 'needsSync' }
  }
}

export const syncStateProvider = notifierProvider('syncStateProvider', () => new SyncState())
