/*
 * Checks how `DeviceId` chooses, keeps and replaces the device id, and what it logs about that.
 * The tests change the `user` record through `signIn` and call `start` for another instance on the
 * same settings, which acts like a restart of the app: only stored values carry over.
 */
import { readFile } from 'node:fs/promises'
import { expect, onTestFinished, test } from 'vitest'
import { md5Of } from '#common/ids/md5.ts'
import { DiaryUser } from '#common/records/account/user_profile.ts'
import { setClockOffset } from '#common/time/clock.ts'
import { ErrorLog } from '#core/errors/error_log.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { DeviceId } from './device_id.ts'

async function openDevice() {
  const locator = await setupLocator({ home: await testFolder(), album: '' })
  const settings = locator.get(KeyValueStore)
  const errorLog = locator.get(ErrorLog)
  const signIn = (email: string, token = 'secret') =>
    settings.put('user', DiaryUser.toJsonText(DiaryUser.of({ email, token })))
  const start = () => new DeviceId(settings, { deviceModel: 'Pear 4' }, errorLog)
  return { settings, errorLog, signIn, start }
}

test('keeps the device id until the user signs out', async () => {
  const { signIn, start } = await openDevice()
  expect(start().getDid()).toBe('')
  const first = start().getDid('ann@example.org')
  expect(first).toMatch(/^[0-9a-f]{32}$/)
  signIn('ann@example.org')
  const device = start()
  // The same id from both instances shows that it was read from the settings, not from memory.
  expect([device.getDid(), start().getDid()]).toEqual([first, first])
  signIn('', '')
  // The new id depends on the time, and no user signs in again within the same millisecond.
  setClockOffset(1000)
  onTestFinished(() => setClockOffset(0))
  signIn('ann@example.org')
  const second = device.getDid()
  expect(second).not.toBe(first)
  signIn('bob@example.org')
  // The token never became empty here, so nothing was cleared. The new id results from the stored
  // one starting with Ann's address.
  expect(device.getDid()).not.toBe(second)
})

test('keeps the old kind of id for old accounts until they sign out', async () => {
  const { signIn, start } = await openDevice()
  // A token without a stored `kDidV2` marks an old account. Its id is the MD5 of email and device
  // model without the time, so a new instance calculates the same one.
  signIn('ann@example.org')
  const device = start()
  const old = md5Of('ann@example.orgPear 4')
  expect([device.getDid(), device.getDid(), start().getDid()]).toEqual([old, old, old])
  // This stores an empty text, which differs from no value: `getDid` now creates an id of the new
  // kind although the token is still there.
  device.clearDid()
  expect(device.getDid()).not.toBe(old)
})

test('hides the email address and the id in the log', async () => {
  const { errorLog, start } = await openDevice()
  const did = start().getDid('ann@example.org')
  // With only one character before the @, the log shows none of it. Ann's stored id causes the
  // `v2-email-mismatch`.
  start().getDid('b@example.org')
  const log = await readFile(errorLog.fullPath, 'utf8')
  expect(log).toContain(
    `event=generate-v2 email=a***@example.org hasToken=false deviceName=Pear 4 did=${did.slice(0, 8)}...`,
  )
  expect(log).toContain('event=v2-email-mismatch email=***@example.org')
  expect(log).not.toContain(did)
  expect(log).not.toContain('ann@')
})
