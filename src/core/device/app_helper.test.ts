/*
 * Checks how stored media paths become files, when the device facts are filled, and that two cores
 * share no state. Each test opens its own core in a test folder and asks that core's locator for
 * the services.
 */
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { testFolder } from '#core/files/test_folder.ts'
import { KVHelper } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { AppHelper } from './app_helper.ts'
import { createDeviceApi } from './create_device_api.ts'

async function openCore() {
  const home = await testFolder()
  return { home, locator: await setupLocator({ home, album: join(home, 'album') }) }
}

// A folder name counts only with a slash or backslash after it. So 'image1.jpg' and
// 'homeBackground2.png' are plain file names and end up in the image folder.
test.each([
  ['abc.jpg', 'documents/image/abc.jpg'],
  ['image/abc.jpg', 'documents/image/abc.jpg'],
  ['/image/abc.jpg', 'documents/image/abc.jpg'],
  ['image1.jpg', 'documents/image/image1.jpg'],
  ['image', 'documents/image/image'],
  ['http.jpg', 'documents/image/http.jpg'],
  ['homeBackground\\bg.png', 'documents/homeBackground/bg.png'],
  ['homeBackground2.png', 'documents/image/homeBackground2.png'],
])('the stored path %s is the file %s', async (stored, file) => {
  const { home, locator } = await openCore()
  const path = locator.get(AppHelper).formatImagePath(stored)
  expect(path).toBe(join(home, file))
  // A path that is already resolved must come back unchanged, so resolving twice does no harm.
  expect(locator.get(AppHelper).formatImagePath(path)).toBe(path)
})

test('a web link stays what it is', async () => {
  const { locator } = await openCore()
  // The backslash must survive here, though in a stored file path it turns into a slash.
  expect(locator.get(AppHelper).formatImagePath('https://a.org/b\\c.jpg')).toBe('https://a.org/b\\c.jpg')
})

test('the device says nothing of itself before the person has agreed', async () => {
  const { locator } = await openCore()
  const appHelper = locator.get(AppHelper)
  // The set reduces the facts to their distinct values. A single filled fact would add a third
  // one.
  expect(new Set(Object.values(appHelper.facts))).toEqual(new Set(['', 0]))

  const facts = createDeviceApi(locator).initPrivacy()
  expect(facts).toEqual(appHelper.facts)
  for (const [name, fact] of Object.entries(facts)) expect(fact, name).toBeTruthy()
  // It becomes a part of file names and of snapshot names that are split at their points.
  expect(facts.deviceModel).not.toMatch(/[./\\]/)
})

test('two cores in one process are two devices', async () => {
  const [one, other] = await Promise.all([openCore(), openCore()])
  one.locator.get(KVHelper).put('app_icon', 'one')
  createDeviceApi(one.locator).initPrivacy()

  // Only the first core was written to, so whatever shows up in the other one would be shared
  // state.
  expect(other.locator.get(KVHelper).get('app_icon')).toBeNull()
  expect(other.locator.get(AppHelper).deviceModel).toBe('')
  expect(other.locator.get(AppHelper).dataRoot).not.toBe(one.locator.get(AppHelper).dataRoot)
})
