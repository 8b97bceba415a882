import { layers } from '#app/layers/layers.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import type { SyncType } from '#common/records/sync/sync_service_titles.ts'
import { syncConfigProvider } from './sync_config.ts'

/**
 * Opens the settings of a sync service. For a cloud drive it removes the account, because the user has to allow the access
 * again.
 */
export function openSyncServiceSettings(type: SyncType): void {
  if (type === 'aliYunDriver' || type === 'baiduDriver') {
    AppGlobalRef.ref.notifier(syncConfigProvider).forgetAccount(type)
  }
  const before = layers.layers.value.at(-1)
  void {
    aliYunDriver: NavigationHelper.goAliDriverSync,
    baiduDriver: NavigationHelper.goBaiduDriverSync,
    webDav: NavigationHelper.goWebDAVSync,
    iCloud: NavigationHelper.goICloudSync,
    local: NavigationHelper.goSyncPage,
    localSend: NavigationHelper.goSyncPage,
  }[type]()
  // If the same settings page was already open, closes the old one, so that Back doesn't show it again.
  if (before && before.name === layers.layers.value.at(-1)?.name) layers.close(before)
}
