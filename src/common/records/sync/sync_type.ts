import { S } from '#common/texts/s.ts'

/** Where the diary can be kept in step. The last one goes straight from device to device. */
export type SyncType = 'iCloud' | 'webDav' | 'local' | 'aliYunDriver' | 'baiduDriver' | 'localSend'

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
