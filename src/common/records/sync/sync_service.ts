/** Sync services that have settings of their own, with the prefix of their fields in `SyncPreference`. */
export const syncPreferencePrefixes = {
  aliYunDriver: 'aliYun',
  baiduDriver: 'baidu',
  webDav: 'webDAV',
  iCloud: 'iCloud',
  local: 'local',
} as const

/** If several services are on, the first one in the list is used. */
export const syncServicePriority = {
  /** Priority for the sync button, and for syncs after writing. */
  current: ['aliYunDriver', 'webDav', 'local', 'baiduDriver'],
  /** Priority for syncs at the start of the app and at intervals. */
  scheduled: ['aliYunDriver', 'baiduDriver', 'webDav', 'local'],
  /** Priority for downloading missing or damaged pictures again. */
  pictures: ['iCloud', 'webDav', 'aliYunDriver', 'baiduDriver', 'local'],
} as const satisfies Readonly<Record<string, readonly (keyof typeof syncPreferencePrefixes)[]>>

export type SyncService = keyof typeof syncPreferencePrefixes
/** All services except the local folder, which has fewer settings. */
export type CloudService = Exclude<SyncService, 'local'>
