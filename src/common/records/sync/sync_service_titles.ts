import { S } from '#common/texts/s.ts'
import type { SyncService } from './sync_service.ts'

/** Ways to sync the diary: the sync services, and `localSend`, which transfers directly between two devices. */
export type SyncType = SyncService | 'localSend'

export const SyncType = {
  title(type: SyncType): string {
    const titles: Record<SyncType, string> = {
      iCloud: S.syncServiceICloud,
      webDav: S.syncServiceWebDav,
      local: S.syncServiceLocal,
      aliYunDriver: S.syncServiceAliYun,
      baiduDriver: S.syncServiceBaidu,
      localSend: S.syncServiceLan,
    }
    return titles[type]
  },
}
