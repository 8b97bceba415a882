/** Sync services that have settings of their own, with the prefix of their fields in `SyncPreference`. */
export const placePrefix = {
  aliYunDriver: 'aliYun',
  baiduDriver: 'baidu',
  webDav: 'webDAV',
  iCloud: 'iCloud',
  local: 'local',
} as const

export type Place = keyof typeof placePrefix
/** All services except the local folder, which has fewer settings. */
export type CloudPlace = Exclude<Place, 'local'>
