import { layers } from '#app/layers/layers.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { AppGlobalRef } from '#app/providers/app_global_ref.ts'
import type { SyncType } from '#common/records/sync/sync_type.ts'
import { syncConfigProvider } from './sync_config.ts'

/** Leads to the settings of a place. A drive that has let nobody in has to be asked again from the beginning. */
export function openPlaceSettings(type: SyncType): void {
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
  // The question came on that very page: the new one takes its place, so that one Back leaves it.
  if (before && before.name === layers.layers.value.at(-1)?.name) layers.close(before)
}
