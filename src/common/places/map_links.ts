import type { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { displayName } from './address.ts'
import { bd09FromWgs84, gcj02FromWgs84 } from './map_coordinates.ts'

/** Map apps in which the user can open a place, in the order in which they are offered. */
export const mapApps = ['baidu', 'amap', 'tencent', 'google'] as const
export type MapApp = (typeof mapApps)[number]

interface Marker {
  readonly latitude: number
  readonly longitude: number
  readonly title: string
  readonly description: string
}

const linkBuilders: Readonly<Record<MapApp, (marker: Marker) => string>> = {
  baidu: ({ latitude, longitude, title, description }) =>
    buildLink('baidumap://map/marker', {
      location: `${latitude},${longitude}`,
      title,
      content: description || title,
      traffic: 'on',
      src: 'calvorin.diary',
      coord_type: 'bd09ll',
      zoom: '16',
    }),
  amap: ({ latitude, longitude, title }) =>
    buildLink('androidamap://viewMap', {
      sourceApplication: 'calvorin.diary',
      poiname: title,
      lat: String(latitude),
      lon: String(longitude),
      zoom: '16',
      dev: '0',
    }),
  tencent: ({ latitude, longitude, title }) =>
    buildLink('qqmap://map/marker', {
      marker: `coord:${latitude},${longitude};title:${title}`,
      referer: 'vomo_diary',
    }),
  google: ({ latitude, longitude, title }) =>
    buildLink('geo:0,0', { q: `${latitude},${longitude}(${title})`, zoom: '16' }),
}

const buildLink = (address: string, query: Readonly<Record<string, string>>) =>
  `${address}?${Object.entries(query)
    .map(([key, value]) => `${key}=${encodeURIComponent(value)}`)
    .join('&')}`

/** Formats a latitude or longitude with up to six decimals. The last decimal is about ten centimetres. */
const formatCoordinate = (value: number) => value.toFixed(6).replace(/\.?0+$/, '')

/** Returns a link that shows a place on a map, or undefined if the place has no coordinates. */
export function mapLink(app: MapApp | 'web', text: string, extra: DiaryLocationExtra): string | undefined {
  const { latitude, longitude, formattedAddress } = extra
  if (latitude === null || longitude === null) return undefined
  const point = `${formatCoordinate(latitude)},${formatCoordinate(longitude)}`
  if (app === 'web') return buildLink('https://www.google.com/maps/search/', { api: '1', query: point })
  const title = displayName(text, false, extra) || point
  const description = formattedAddress.trim() === title ? '' : formattedAddress.trim()
  const shiftedPoint = (app === 'baidu' ? bd09FromWgs84 : gcj02FromWgs84)(latitude, longitude)
  return linkBuilders[app]({ ...shiftedPoint, title, description })
}
