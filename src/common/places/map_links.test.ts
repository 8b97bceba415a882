/*
 * Builds places from bare coordinates, passes them through `mapLink` and checks the text of the
 * link. Shifted points are compared by distance, because their last decimals may differ by
 * rounding; formats and unshifted points are compared as text.
 */
import { expect, test } from 'vitest'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { type MapApp, mapLink } from './map_links.ts'

const at = (latitude: number, longitude: number, name = 'Bund') =>
  DiaryLocationExtra.of({ latitude, longitude, name })
const shanghai = at(31.23, 121.49)

/** Returns the distance in metres between the point in a map link and another point. */
function distance(link: string | undefined, [latitude, longitude]: readonly [number, number]): number {
  // Three or more decimals are required so that `zoom=16` isn't taken for a coordinate.
  const numbers =
    decodeURIComponent(link ?? '')
      .match(/\d+\.\d{3,}/g)
      ?.map(Number) ?? []
  // Without a link both numbers are 0, which is thousands of kilometres from Shanghai, so the test
  // fails.
  const [north = 0, east = 0] = numbers
  // A degree of longitude shrinks with the cosine of the latitude: at 31.23° it is about 95 km
  // instead of 111 km.
  return Math.hypot(north - latitude, (east - longitude) * Math.cos((latitude / 180) * Math.PI)) * 111_320
}

test.each<[MapApp, readonly [number, number]]>([
  ['amap', [31.228011, 121.494467]],
  ['tencent', [31.228011, 121.494467]],
  ['baidu', [31.233667, 121.501076]],
])('converts coordinates to the system of %s', (app, point) => {
  expect(distance(mapLink(app, '', shanghai), point)).toBeLessThan(1)
})

test('writes links in the format of each map', () => {
  expect(mapLink('baidu', '', shanghai)).toContain('coord_type=bd09ll')
  expect(mapLink('google', '', at(48.8584, 2.2945, 'Tour & co'))).toBe(
    'geo:0,0?q=48.8584%2C2.2945(Tour%20%26%20co)&zoom=16',
  )
  // This point in Hong Kong lies in a shifted area but also in an exception, so it stays
  // unshifted.
  expect(mapLink('amap', '', at(22.3, 114.17))).toContain('lat=22.3&lon=114.17')
})

test('creates a web map link only for a place with coordinates', () => {
  // The web link keeps the GPS coordinates even in a shifted area, and 120.000000 is shortened to
  // 120.
  expect(mapLink('web', '', at(31.23, 120))).toMatch(/query=31.23%2C120$/)
  expect(mapLink('web', 'Home', DiaryLocationExtra.of({}))).toBeUndefined()
})
