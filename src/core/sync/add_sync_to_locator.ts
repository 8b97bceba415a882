/*
 * Registers the services for syncing in the locator and connects them with the settings and the
 * page events. The factories look up their dependencies when they run, so they can refer to
 * services that are registered further down. The scheduler gets the manager, which in turn gets
 * the remotes, this device's data and the log. News flows back through callbacks that emit page
 * events or store changed preferences.
 */
import { hasUnsyncedChangesKey } from '#common/records/sync/sync_job.ts'
import type { SyncPreference } from '#common/records/sync/sync_preference.ts'
import type { AppCredentials } from '#common/records/sync/to_sync_config.ts'
import { S } from '#common/texts/s.ts'
import { AppDb } from '#core/db/app_db.ts'
import { ThisDeviceFacts } from '#core/device/this_device_facts.ts'
import { AllowedPaths } from '#core/files/allowed_paths.ts'
import { PathHelper } from '#core/files/app_folder_paths.ts'
import { DataFolders } from '#core/files/data_folders.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import { NewPhotoConverter } from '#core/media/new_photo_converter.ts'
import { PageEventBus } from '#core/page_event_bus.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { aliYunTokensOf, DriveAuthorization } from './authorization/drive_authorization.ts'
import { storeSyncPreference } from './control/store_sync_preference.ts'
import { SyncScheduler } from './control/sync_scheduler.ts'
import { SyncManager } from './engine/sync_manager.ts'
import { SyncLog } from './log/sync_log.ts'
import { ADriveDataController } from './remote/ali_yun/a_drive_data_controller.ts'
import { BaiduDataController } from './remote/baidu/baidu_data_controller.ts'
import { baiduHosts } from './remote/baidu/baidu_netdisk.ts'
import { ICloudDataController, noICloud } from './remote/i_cloud/i_cloud_data_controller.ts'
import { LocalDeviceDataController } from './remote/local_folder/local_device_data_controller.ts'
import { LocalNetworkDataController } from './remote/paired_device_read_only/local_network_data_controller.ts'
import { WebDavDataController } from './remote/web_dav/web_dav_data_controller.ts'
import { DiarySyncLocalDataController } from './this_device_data.ts'

export function addSyncToLocator(locator: ServiceLocator, keys: AppCredentials): void {
  // These two are fetched at once and not inside a factory, so both must be available before this
  // function is called.
  const [news, settings] = [locator.get(PageEventBus), locator.get(KeyValueStore)]
  const change = (changes: Partial<SyncPreference>) => storeSyncPreference(settings, changes)
  locator.registerLazySingleton(DriveAuthorization, () => {
    // A sync is asked for if changes are waiting; an unset flag doesn't count. Looking up the
    // scheduler inside the callback avoids building it, with the manager and all remotes, just to
    // create the authorization.
    return new DriveAuthorization(keys, change, () => {
      if (settings.get(hasUnsyncedChangesKey) === true) locator.get(SyncScheduler).syncIfDue()
    })
  })
  locator.registerLazySingleton(SyncLog, () => new SyncLog((update) => news.emit('syncLogged', update)))
  locator.registerLazySingleton(DiarySyncLocalDataController, () => {
    return new DiarySyncLocalDataController({
      // The database is looked up again at each call, while the folders and paths below are
      // fetched once.
      db: () => locator.get(AppDb),
      folders: locator.get(DataFolders),
      paths: locator.get(PathHelper),
      allowed: locator.get(AllowedPaths),
      archivePassword: keys.archivePassword,
      onDownloaded: (name) => news.emit('mediaArrived', { name }),
      onPendingChange(isWaiting) {
        // An unset flag counts as false, and the setting is written on a change alone. Unset and
        // false writes nothing, unset and true stores true, and a repeated true writes nothing.
        if ((settings.get(hasUnsyncedChangesKey) ?? false) !== isWaiting)
          settings.put(hasUnsyncedChangesKey, isWaiting)
      },
    })
  })
  // This listener is added right away, not on first use of a service. The first data change
  // therefore creates the local data controller if it doesn't exist yet, and writes are noted
  // before any sync has run.
  news.onEvent((event) => {
    if (event === 'dataChanged') locator.get(DiarySyncLocalDataController).noteWrites()
  })
  locator.registerLazySingleton(SyncManager, () => {
    // The local network remote comes from the locator and isn't registered here, so that has to
    // happen elsewhere before the manager is first requested.
    const remotes = {
      local: new LocalDeviceDataController(),
      webDav: new WebDavDataController(keys.jianGuoYunHost),
      iCloud: new ICloudDataController(noICloud),
      localNetwork: locator.get(LocalNetworkDataController),
      // If the user has disconnected the cloud drive meanwhile, renewed access tokens must not be stored.
      aDrive: new ADriveDataController(keys.aliYunHost, async (auth) => {
        // The account is read when the tokens arrive, not when the remote is created. The new
        // token fields are spread last and replace the old ones, while the other fields of the
        // account stay.
        const account = settings.record('sync_preference')?.aliSyncConfig
        if (account) await change({ aliSyncConfig: { ...account, ...aliYunTokensOf(auth) } })
      }),
      baidu: new BaiduDataController(baiduHosts(keys), async (baiDuSyncConfig) => {
        // Here the callback receives the complete configuration, so it replaces the stored one
        // instead of being merged into it.
        if (settings.record('sync_preference')?.baiDuSyncConfig) await change({ baiDuSyncConfig })
      }),
    }
    return new SyncManager(remotes, locator.get(DiarySyncLocalDataController), locator.get(SyncLog))
  })
  locator.registerLazySingleton(SyncScheduler, () => {
    return new SyncScheduler({
      jobs: locator.get(Jobs),
      settings,
      thisDevice: locator.get(ThisDeviceFacts),
      manager: locator.get(SyncManager),
      keys,
      // The signal only mutes the progress lines: after an abort, photos that are still being
      // prepared no longer write to the log. The wait itself ends when the converter's promise
      // settles.
      untilPhotosReady: (signal) =>
        locator.get(NewPhotoConverter).untilReady((left) => {
          if (!signal.aborted) locator.get(SyncLog).writeProgress(S.logPhotosToPrepare(left))
        }),
    })
  })
}
