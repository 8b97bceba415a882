import { ToastHelper } from '#app/layers/toast_helper.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { RecordNotifier } from '#app/state/record_notifier.ts'
import type { SyncPreference } from '#common/records/sync/sync_preference.ts'
import { S } from '#common/texts/s.ts'
import type { Millis } from '#common/time/millis.ts'

/** The places that can't be switched on beside others. The two cloud drives go together. */
const excluding = {
  aliYunSync: ['webDAVSync', 'localSync'],
  baiduSync: ['webDAVSync', 'localSync'],
  iCloudSync: ['webDAVSync', 'localSync'],
  webDAVSync: ['iCloudSync', 'localSync'],
  localSync: ['iCloudSync', 'webDAVSync'],
} as const

const isSwitch = (field: keyof SyncPreference): field is keyof typeof excluding => field in excluding

/** How the person keeps the diary in step with other places. */
class SyncConfig extends RecordNotifier<'sync_preference'> {
  constructor() {
    super('sync_preference')
  }

  /** A place is switched on only where it can work; otherwise the person hears why not. */
  override change<Field extends keyof SyncPreference>(field: Field, value: SyncPreference[Field]): void {
    if (value === true && field === 'localSync' && this.state.localSyncDir === '') {
      ToastHelper.showToast(S.pickLocalFolderForSyncFirst)
    } else if (value === true && isSwitch(field) && excluding[field].some((other) => this.state[other])) {
      ToastHelper.showToast(S.otherSyncAlreadyEnabled)
    } else {
      super.change(field, value)
    }
  }

  /** Nothing was kept there yet, or the person wants to begin anew. */
  chooseFolder(folder: string): void {
    void this.replace({ ...this.state, localSyncDir: folder, localSyncTime: 0 as Millis })
  }

  /** The diary comes in there no more before the person has allowed it anew. */
  forgetAccount(type: 'aliYunDriver' | 'baiduDriver'): void {
    const empty =
      type === 'aliYunDriver' ? { aliSyncConfig: null } : { baiDuSyncConfig: null, baiDuUserInfo: null }
    void this.replace({ ...this.state, ...empty })
  }
}

export const syncConfigProvider = notifierProvider('syncConfigProvider', () => new SyncConfig())
