import { ToastHelper } from '#app/layers/toast_helper.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { SettingRecordNotifier } from '#app/state/setting_record_notifier.ts'
import type { SyncPreference } from '#common/records/sync/sync_preference.ts'
import type { SyncService, syncPreferencePrefixes } from '#common/records/sync/sync_service.ts'
import { S } from '#common/texts/s.ts'
import type { Instant } from '#common/time/instant.ts'

type ServiceSwitch = `${(typeof syncPreferencePrefixes)[SyncService]}Sync`

/** For each sync service, the other services that must be off before it can be turned on. */
const incompatible: Readonly<Record<ServiceSwitch, readonly ServiceSwitch[]>> = {
  aliYunSync: ['webDAVSync', 'localSync'],
  baiduSync: ['webDAVSync', 'localSync'],
  iCloudSync: ['webDAVSync', 'localSync'],
  webDAVSync: ['iCloudSync', 'localSync'],
  localSync: ['iCloudSync', 'webDAVSync'],
}

const isSwitch = (field: keyof SyncPreference): field is ServiceSwitch => field in incompatible

class SyncConfig extends SettingRecordNotifier<'sync_preference'> {
  constructor() {
    super('sync_preference')
  }

  /** Changes a sync setting. Turns on a service only if it can work. Otherwise a toast says why not. */
  override change<Field extends keyof SyncPreference>(field: Field, value: SyncPreference[Field]): void {
    if (value === true && field === 'localSync' && this.state.localSyncDir === '') {
      ToastHelper.showToast(S.pickLocalFolderForSyncFirst)
    } else if (value === true && isSwitch(field) && incompatible[field].some((other) => this.state[other])) {
      ToastHelper.showToast(S.otherSyncAlreadyEnabled)
    } else {
      super.change(field, value)
    }
  }

  /**
   * Stores the folder for the sync and resets the time of the last sync, because the folder may be empty or the user may want
   * to start again.
   */
  chooseFolder(folder: string): void {
    void this.replace({ ...this.state, localSyncDir: folder, localSyncTime: 0 as Instant })
  }

  /** Removes the account of a cloud drive. The diary has no access then until the user allows it again. */
  forgetAccount(type: 'aliYunDriver' | 'baiduDriver'): void {
    const empty =
      type === 'aliYunDriver' ? { aliSyncConfig: null } : { baiDuSyncConfig: null, baiDuUserInfo: null }
    void this.replace({ ...this.state, ...empty })
  }
}

export const syncConfigProvider = notifierProvider('syncConfigProvider', () => new SyncConfig())
