/*
 * Checks how addresses are shortened for labels, how the parts of a geocoding result become one
 * address, and which text is shown for a place.
 */
import { expect, test } from 'vitest'
import { DiaryLocationExtra } from '#common/records/places/diary_location_extra.ts'
import { addressOfPlacemark, compactLocationText, displayName, shortPlaceName } from './address.ts'

// Coordinates keep their comma, whereas other texts end at the first one.
// "1600AmphitheatreParkway" has 23 characters, so its first five are cut off.
test.each([
  ['中国北京市海淀区中关村大街27号', '中关村大街27号'],
  ['广东省深圳市南山区科技园', '科技园'],
  [' 39.9, 116.4 ', '39.9,116.4'],
  ['1600 Amphitheatre Parkway, Mountain View, CA', 'mphitheatreParkway'],
  ['新疆维吾尔自治区乌鲁木齐市天山区', ''],
])('shortens the address %s', (text, short) => {
  expect(compactLocationText(text)).toBe(short)
})

const zhongguancun = {
  country: '中国',
  administrativeArea: '北京市',
  locality: '北京市',
  subLocality: '海淀区',
  thoroughfare: '中关村大街',
  subThoroughfare: '27号',
}

// The first street contains all parts and only gets the country in front. The second lacks the
// city, so the parts are joined, and the street replaces the thoroughfare and number it contains.
test.each(['北京市海淀区中关村大街27号', '中关村大街27号'])(
  'names no part of an address twice if the street is %s',
  (street) => {
    const formattedAddress = '中国北京市海淀区中关村大街27号'
    expect(addressOfPlacemark({ ...zhongguancun, street })).toEqual({
      name: '中关村大街27号',
      formattedAddress,
    })
  },
)

test('returns no address for coordinates alone', () => {
  expect(addressOfPlacemark({ name: '31.2, 121.4' })).toBeUndefined()
  expect(addressOfPlacemark({})).toBeUndefined()
})

test('shows the short name of a place, or its whole address', () => {
  const extra = DiaryLocationExtra.of({
    name: 'Hollin Hut',
    formattedAddress: 'Hollin Hut, East shore, Hollin',
  })
  expect(displayName('typed', false, extra)).toBe('Hollin Hut')
  expect(displayName('typed', true, extra)).toBe('Hollin Hut, East shore, Hollin')
  expect(displayName(' Back  plot ', false)).toBe('Back plot')
  // At 19 characters this exceeds the limit of 18, which only applies to names with Chinese
  // characters or commas.
  expect(shortPlaceName('Stratford-upon-Avon')).toBe('Stratford-upon-Avon')
  expect(shortPlaceName('浙江省杭州市西湖区龙井路1号')).toBe('龙井路1号')
})
