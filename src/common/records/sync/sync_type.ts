import { S } from '#common/texts/s.ts'
import type { SyncService } from './sync_service.ts'

/** Services with which the diary can be synced. The last one transfers directly between two devices. */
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
