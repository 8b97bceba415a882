/*
 * Checks what `AddressFinder` answers from its own lists of towns and districts, and how a
 * geocoding service takes precedence over them. The service is a small local HTTP server, so no
 * test depends on the network. The language is shared by the whole module and shapes the names, so
 * it is set back to Chinese after each test.
 */
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterEach, expect, onTestFinished, test } from 'vitest'
import { setCurrentLanguage } from '#common/texts/language.ts'
import { AddressFinder } from './address_finder.ts'

afterEach(() => setCurrentLanguage('zh'))

const hangzhou = { latitude: 30.262, longitude: 120.128, accuracyM: 20 }

// The second position is too close to a neighbouring district to be certain, so only the city is
// named. In English, the list of Chinese districts isn't used, and the nearest town answers.
test.each([
  ['a district in China', 'zh', hangzhou, '杭州西湖', '中国浙江杭州市西湖区'],
  ['the city between two districts', 'zh', { latitude: 30.243, longitude: 120.15 }, '杭州', '中国浙江杭州市'],
  ['a district of Beijing', 'zh', { latitude: 39.96, longitude: 116.3 }, '北京海淀', '中国北京市海淀区'],
  ['a town abroad', 'zh', { latitude: 48.8534, longitude: 2.3488 }, 'Paris', expect.stringMatching(/法国$/)],
  ['a Chinese town in English', 'en', hangzhou, 'Hangzhou', expect.stringMatching(/Zhejiang, China$/)],
] as const)('finds %s without a geocoding service', async (_, language, position, name, formattedAddress) => {
  setCurrentLanguage(language)
  const places = new AddressFinder({ geocoder: '', mapApps: '' })
  expect(await places.resolve('auto', position)).toMatchObject({
    ...position,
    source: 'auto',
    name,
    formattedAddress,
  })
})

test('finds no address at sea or for invalid coordinates', async () => {
  const places = new AddressFinder({ geocoder: '', mapApps: '' })
  expect(await places.resolve('auto', { latitude: -48.9, longitude: -123.4 })).toBeNull()
  // Swapped coordinates: a latitude of 120 is out of range.
  expect(await places.resolve('auto', { latitude: 120, longitude: 30 })).toBeNull()
})

test('finds the street with a geocoding service, and the town if the service fails', async () => {
  let answer: object = {
    name: '',
    display_name: '27, 中关村大街, 海淀区, 北京市, 中国',
    address: {
      house_number: '27号',
      road: '中关村大街',
      city_district: '海淀区',
      city: '北京市',
      country: '中国',
    },
  }
  // The server reads `answer` at each request, so a later assignment changes the next reply. Port
  // 0 lets the system choose a free one, which is known only once the server listens.
  const service = createServer((_, response) => response.end(JSON.stringify(answer))).listen(0, '127.0.0.1')
  onTestFinished(() => void service.close())
  await new Promise((ready) => service.once('listening', ready))
  const { port } = service.address() as AddressInfo
  const places = new AddressFinder({
    geocoder: `http://127.0.0.1:${port}/reverse?key=1`,
    mapApps: 'amap,baidu',
  })
  const ask = () => places.resolve('auto', { latitude: 39.98, longitude: 116.31 })
  expect(await ask()).toMatchObject({
    name: '中关村大街27号',
    formattedAddress: '中国北京市海淀区中关村大街27号',
  })
  // The reply still has status 200, so the failure shows only in its content.
  answer = { error: 'Unable to geocode' }
  expect(await ask()).toMatchObject({ name: '北京海淀' })
  // The order is that of the common list of map apps, not that of the setting.
  expect(places.mapApps).toEqual(['baidu', 'amap'])
})
