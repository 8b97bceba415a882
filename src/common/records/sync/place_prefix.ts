/** The places that have settings of their own, each with what the names of its preferences begin with. */
export const placePrefix = {
  aliYunDriver: 'aliYun',
  baiduDriver: 'baidu',
  webDav: 'webDAV',
  iCloud: 'iCloud',
  local: 'local',
} as const

export type Place = keyof typeof placePrefix
/** All but the folder, which needs fewer settings. */
export type CloudPlace = Exclude<Place, 'local'>
