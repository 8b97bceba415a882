/*
 * Checks that the device facts stay empty until `initPrivacy`, which name a device gets when its
 * host name is of no use, and that two cores share neither settings, facts nor folders. Each test
 * opens its own core in a test folder.
 */
import { hostname } from 'node:os'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { DataFolders } from '#core/files/data_folders.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { SyncScheduler } from '#core/sync/control/sync_scheduler.ts'
import { createInitAfterConsentApi } from './create_init_after_consent_api.ts'
import { ThisDeviceFacts } from './this_device_facts.ts'

// The real functions stay in place, and a test can replace the result of a single call.
vi.mock('node:os', { spy: true })

async function openCore() {
  const home = await testFolder()
  return { home, locator: await setupLocator({ home, album: join(home, 'album') }) }
}

test('reads no facts about the device before the user has agreed', async () => {
  const { locator } = await openCore()
  const thisDevice = locator.get(ThisDeviceFacts)
  // All facts together may have only two distinct values: '' for the texts and 0 for the build
  // number.
  expect(new Set(Object.values(thisDevice.facts))).toEqual(new Set(['', 0]))

  // `initDeviceInfo` makes 'desk' of this, the part before the first dot.
  vi.mocked(hostname).mockReturnValueOnce('desk.home')
  const facts = createInitAfterConsentApi(locator).initPrivacy()
  expect(facts).toEqual(thisDevice.facts)
  for (const [name, fact] of Object.entries(facts)) expect(fact, name).toBeTruthy()
  // The device name becomes a part of file names. It must not contain dots, because the names of snapshots are split at them.
  expect(facts.deviceModel).not.toMatch(/[./\\]/)
})

test('gives a device without a host name a random one', async () => {
  const { locator } = await openCore()
  // This host name leaves `deviceModel` empty, so the name in the sync configuration has to come
  // from elsewhere: 'Diary' and four digits.
  vi.mocked(hostname).mockReturnValueOnce('localhost')
  createInitAfterConsentApi(locator).initPrivacy()
  const { deviceName } = await locator.get(SyncScheduler).toSyncConfig('webDav')
  expect(deviceName).toMatch(/^Diary\d{4}$/)
})

test('keeps the data of two cores in one process apart', async () => {
  const [one, other] = await Promise.all([openCore(), openCore()])
  one.locator.get(KeyValueStore).put('app_icon', 'one')
  createInitAfterConsentApi(one.locator).initPrivacy()

  // Everything was done to the first core, so the other must still be as it was when opened.
  expect(other.locator.get(KeyValueStore).get('app_icon')).toBeNull()
  expect(other.locator.get(ThisDeviceFacts).deviceModel).toBe('')
  expect(other.locator.get(DataFolders).dataRoot).not.toBe(one.locator.get(DataFolders).dataRoot)
})
