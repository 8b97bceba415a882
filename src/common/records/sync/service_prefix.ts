/** Sync services that have settings of their own, with the prefix of their fields in `SyncPreference`. */
export const servicePrefix = {
  aliYunDriver: 'aliYun',
  baiduDriver: 'baidu',
  webDav: 'webDAV',
  iCloud: 'iCloud',
  local: 'local',
} as const

export type SyncService = keyof typeof servicePrefix
/** All services except the local folder, which has fewer settings. */
export type CloudService = Exclude<SyncService, 'local'>
