/*
 * Checks how preferences, the WebDAV account, the device model and the app's keys become the
 * configuration of one sync run, and which service is picked when several are on. `sources`
 * bundles these inputs so that a test names only the preferences it cares about. Tests with
 * `toMatchObject` check just the listed fields.
 */
import { expect, test } from 'vitest'
import { SyncPreference } from './sync_preference.ts'
import { SyncConfig } from './sync_run_config.ts'
import { toSyncConfig } from './to_sync_config.ts'
import { WebDAVInfo } from './web_dav_info.ts'

const keys = {
  baiduAppKey: 'baidu-key',
  baiduSecretKey: 'hush',
  baiduHost: '',
  baiduOpenHost: '',
  baiduUploadHost: '',
  aliYunHost: '',
  aliYunClientId: 'ali-id',
  aliYunClientSecret: 'hush',
  aliYunCodeVerifier: 'hush',
  iCloudContainerId: 'box',
  returnLink: 'calvorin://host/app',
  archivePassword: 'hush',
  jianGuoYunHost: 'dav.host',
}

const sources = (preference: Partial<SyncPreference>, deviceModel = 'Pixel 9') => ({
  preference: SyncPreference.of(preference),
  webDav: WebDAVInfo.of({ url: 'https://dav', user: 'ann', password: 'hush' }),
  deviceModel,
  keys,
})

// The first two rows have no typed name, so the device model is used: Chinese characters are
// spelled in Latin letters, and the space and "_" are dropped. In the third row the typed name
// wins over the model, and "%20", both slashes and the line break go as well.
test.each([
  ['', 'Pixel 9', 'Pixel9'],
  ['', '小米 手机_14', 'xiaomishouji14'],
  ['Ann s%20/ph\\o_ne\n', 'Pixel 9', 'Annsphone'],
])('converts the device name %j on a %s to %s for snapshot names', async (deviceName, model, expected) => {
  expect(await toSyncConfig('local', sources({ deviceName }, model))).toMatchObject({ deviceName: expected })
})

test('shows the device name as the user typed it', async () => {
  expect(await SyncPreference.syncDeviceName(SyncPreference.of({ deviceName: 'my / phone' }), '')).toBe(
    'my / phone',
  )
})

test('places the sync folders in the chosen folder', async () => {
  const config = await toSyncConfig('local', sources({ localSyncDir: '/home/ann' }))
  expect(config).toMatchObject({
    rootDir: '/home/ann/Data',
    mediaDir: '/home/ann/Data/Image',
    filterSelf: false,
  })
})

test('writes empty values without an account, and the type as the last key', async () => {
  expect(await toSyncConfig('aliYunDriver', sources({}))).toMatchObject({
    rootDir: '',
    accessToken: '',
    expiresIn: 0,
    redirectUri: 'calvorin://host/app?method=aliAuth',
  })
  const baidu = await toSyncConfig('baiduDriver', sources({}))
  // Narrows the union that `toSyncConfig` returns to the Baidu configuration, whose own
  // `toJsonText` is called next.
  if (baidu.runtimeType !== 'baidu') throw new Error(baidu.runtimeType)
  expect(SyncConfig.baidu.toJsonText(baidu)).toMatch(/"auth":null,"runtimeType":"baidu"}$/)
})

test('chooses the first enabled sync service, but never iCloud', () => {
  const current = (preference: Partial<SyncPreference>) =>
    SyncPreference.currentSyncType(SyncPreference.of(preference))
  expect(current({ baiduSync: true, webDAVSync: true, aliYunSync: true })).toBe('aliYunDriver')
  // The `current` order has the local folder before Baidu, unlike the `scheduled` order. iCloud
  // isn't in it at all, hence the null below.
  expect(current({ baiduSync: true, localSync: true })).toBe('local')
  expect(current({ iCloudSync: true })).toBeNull()
  expect(SyncPreference.currentSyncInterval(SyncPreference.of({}))).toBe(0)
})
