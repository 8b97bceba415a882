import { S } from '#common/texts/s.ts'
import { AllowedPaths } from '#core/files/allowed_paths.ts'
import { DataFolders } from '#core/files/data_folders.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import { DiaryLock } from '#core/lock/diary_lock.ts'
import { PageEventBus } from '#core/page_event_bus.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { SyncScheduler } from '#core/sync/control/sync_scheduler.ts'
import { SyncManager } from '#core/sync/engine/sync_manager.ts'
import { SyncLog } from '#core/sync/log/sync_log.ts'
import { LocalNetworkDataController } from '#core/sync/remote/paired_device_read_only/local_network_data_controller.ts'
import { DiarySyncLocalDataController } from '#core/sync/this_device_data.ts'
import { createPeerReadAccess } from './create_peer_read_access.ts'
import { DownloadSpeedMeter } from './download_speed_meter.ts'
import { LocalNetworkManager } from './local_network_manager.ts'

export function addNearbySyncToLocator(locator: ServiceLocator): void {
  const manager = () => locator.get(LocalNetworkManager)
  locator.registerLazySingleton(LocalNetworkDataController, () => {
    const speed = new DownloadSpeedMeter((text) => manager().pairedDeviceSync.showSpeed(text))
    return new LocalNetworkDataController({
      peer: () => manager().peer,
      onReceived: (bytes) => speed.addBytes(bytes),
      onWaiting: () => locator.get(SyncLog).writeRestore(S.peerIsAwaited),
    })
  })
  locator.registerLazySingleton(LocalNetworkManager, () => {
    return new LocalNetworkManager({
      diary: createPeerReadAccess({
        folders: locator.get(DataFolders),
        allowed: locator.get(AllowedPaths),
        local: locator.get(DiarySyncLocalDataController),
      }),
      isLocked: () => locator.get(DiaryLock).isLocked,
      jobs: locator.get(Jobs),
      log: locator.get(SyncLog),
      syncs: locator.get(SyncManager),
      remote: locator.get(LocalNetworkDataController),
      config: () => locator.get(SyncScheduler).toSyncConfig('localSend'),
      changed: (status) => locator.get(PageEventBus).emit('nearbyChanged', status),
    })
  })
}
