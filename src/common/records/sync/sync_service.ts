/**
 * Sync services that have settings of their own. Each has a prefix with which the names of its fields in `SyncPreference`
 * begin.
 */
export const syncPreferencePrefixes = {
  aliYunDriver: 'aliYun',
  baiduDriver: 'baidu',
  webDav: 'webDAV',
  iCloud: 'iCloud',
  local: 'local',
} as const

/**
 * Order of preference of the sync services, for different tasks. If several services are on, the first one in the list is used.
 */
export const syncServicePriority = {
  /** Order of preference of the sync services for the sync button, and for syncs after the user has written something. */
  current: ['aliYunDriver', 'webDav', 'local', 'baiduDriver'],
  /** Order of preference of the sync services for syncs at the start of the app and at intervals. */
  scheduled: ['aliYunDriver', 'baiduDriver', 'webDav', 'local'],
  /** Order of preference of the sync services for downloading missing or damaged pictures again. */
  pictures: ['iCloud', 'webDav', 'aliYunDriver', 'baiduDriver', 'local'],
} as const satisfies Readonly<Record<string, readonly (keyof typeof syncPreferencePrefixes)[]>>

export type SyncService = keyof typeof syncPreferencePrefixes
/** All sync services except the local folder, which has fewer settings. */
export type CloudService = Exclude<SyncService, 'local'>
