/*
 * Checks how `ThisDevice` resolves stored media paths, that its facts stay empty until
 * `initPrivacy`, and that two cores keep their data apart. Each test opens its own core in a test
 * folder. The host name is replaced where a test depends on it, so the result doesn't hinge on the
 * computer that runs it.
 */
import { hostname } from 'node:os'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { testFolder } from '#core/files/test_folder.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { SyncScheduler } from '#core/sync/control/sync_scheduler.ts'
import { createDeviceApi } from './create_device_api.ts'
import { ThisDevice } from './this_device.ts'

// With `spy`, the functions of the module still do their real work until a test replaces a result.
vi.mock('node:os', { spy: true })

async function openCore() {
  const home = await testFolder()
  return { home, locator: await setupLocator({ home, album: join(home, 'album') }) }
}

// '/image/abc.jpg' looks absolute, but the folder name is tested first, so it belongs to the data
// root. 'homeBackground2.png' has no slash after the folder name and goes to the image folder.
test.each([
  ['abc.jpg', 'documents/image/abc.jpg'],
  ['image/abc.jpg', 'documents/image/abc.jpg'],
  ['/image/abc.jpg', 'documents/image/abc.jpg'],
  ['image1.jpg', 'documents/image/image1.jpg'],
  ['image', 'documents/image/image'],
  ['http.jpg', 'documents/image/http.jpg'],
  ['homeBackground\\bg.png', 'documents/homeBackground/bg.png'],
  ['homeBackground2.png', 'documents/image/homeBackground2.png'],
])('resolves the stored path %s to the file %s', async (stored, file) => {
  const { home, locator } = await openCore()
  const path = locator.get(ThisDevice).formatImagePath(stored)
  expect(path).toBe(join(home, file))
  // The resolved path is absolute and doesn't start with one of the two media folders, so it is
  // returned as it is.
  expect(locator.get(ThisDevice).formatImagePath(path)).toBe(path)
})

test('keeps a web link unchanged', async () => {
  const { locator } = await openCore()
  expect(locator.get(ThisDevice).formatImagePath('https://a.org/b\\c.jpg')).toBe('https://a.org/b\\c.jpg')
})

test('reads no facts about the device before the user has agreed', async () => {
  const { locator } = await openCore()
  const thisDevice = locator.get(ThisDevice)
  // Texts start as '' and the build number as 0, so these two values are all that may occur.
  expect(new Set(Object.values(thisDevice.facts))).toEqual(new Set(['', 0]))

  // A name with a domain, so that the check for dots below has something to find if the domain
  // isn't cut off. It holds for one call only.
  vi.mocked(hostname).mockReturnValueOnce('desk.home')
  const facts = createDeviceApi(locator).initPrivacy()
  expect(facts).toEqual(thisDevice.facts)
  for (const [name, fact] of Object.entries(facts)) expect(fact, name).toBeTruthy()
  // The device name is a part of file names, and of snapshot names that are split at their dots.
  expect(facts.deviceModel).not.toMatch(/[./\\]/)
})

test('gives a device without a host name a random one', async () => {
  const { locator } = await openCore()
  // `initDeviceInfo` treats 'localhost' as no name, and the sync configuration is expected to make
  // one up.
  vi.mocked(hostname).mockReturnValueOnce('localhost')
  createDeviceApi(locator).initPrivacy()
  const { deviceName } = await locator.get(SyncScheduler).toSyncConfig('webDav')
  expect(deviceName).toMatch(/^Diary\d{4}$/)
})

test('keeps the data of two cores in one process apart', async () => {
  const [one, other] = await Promise.all([openCore(), openCore()])
  one.locator.get(KeyValueStore).put('app_icon', 'one')
  createDeviceApi(one.locator).initPrivacy()

  expect(other.locator.get(KeyValueStore).get('app_icon')).toBeNull()
  expect(other.locator.get(ThisDevice).deviceModel).toBe('')
  expect(other.locator.get(ThisDevice).dataRoot).not.toBe(one.locator.get(ThisDevice).dataRoot)
})
