import { mkdir, rename, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { ScreenLockHelper } from '#common/records/preferences/screen_lock_helper.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { createLockApi } from './create_lock_api.ts'
import { DeviceKeys } from './device_keys.ts'
import { DiaryLock } from './diary_lock.ts'
import { TestFinger } from './test_finger.ts'

const address = 'http://localhost:7310/?key=a'
const here = 'http://localhost:7310'

async function start(home: string) {
  const locator = await setupLocator({ home, album: '' })
  locator.get(DeviceKeys).livesAt(address)
  const diary = locator.get(DiaryLock)
  diary.enter(undefined)
  return { diary, lock: createLockApi(locator), settings: locator.get(KeyValueStore) }
}

test.each([
  ['the digits themselves', async () => '0427', 0, '0427'],
  ['a record', () => ScreenLockHelper.encode('0427'), 0, '0427'],
  ['a longer code', () => ScreenLockHelper.encode('04271987'), 0, '04271987'],
  ['digits, and a device whose key is not here', async () => '0427', 2, '0427'],
  ['a device whose key is not here', async () => '', 1, null],
  ['a record that breaks off', async () => 'pbkdf2-sha256$4$120000$00ff', 0, null],
  ['a record that nobody knows', async () => 'scrypt$4$1$2$3', 0, null],
])('an owner whose diary has stored %s comes in', async (_, record, appLockType, code) => {
  const home = await testFolder()
  await mkdir(join(home, 'support'))
  const stored = { pro_preference: JSON.stringify({ screenLock: await record(), appLockType }) }
  await writeFile(join(home, 'support/preferences.json'), JSON.stringify(stored))
  for (let round = 0; round < 2; round++) {
    const { diary, lock, settings } = await start(home)
    expect(diary.isLocked).toBe(code !== null)
    if (code !== null) {
      expect((await lock.open('1111')).succeeded).toBe(false)
      expect((await lock.open(code)).succeeded).toBe(true)
    }
    expect(diary.isLocked).toBe(false)
    // Nothing is left in the settings that looks like a lock or reveals the number of digits.
    const now = () => settings.record('pro_preference')
    await vi.waitFor(() => expect(now()?.screenLock).toMatch(code ? /^pbkdf2-sha256\$\d\$/ : /^$/))
    expect(now()?.appLockType).toBe(0)
    await settings.flushed()
  }
})

test('only a key that has seen its owner, here and for this question, opens the diary, and once', async () => {
  const { diary, lock } = await start(await testFolder())
  const finger = new TestFinger(here)
  const stranger = new TestFinger(here)
  expect((await lock.setKey(finger.make(await lock.askNewKey(), { isOwner: false }), 2)).succeeded).toBe(
    false,
  )
  expect((await lock.setKey(finger.make(await lock.askNewKey()), 2)).succeeded).toBe(true)

  const earlier = finger.answer(await lock.askKey())
  const answers = [
    async () => earlier,
    async () => finger.answer(await lock.askKey(), { isOwner: false }),
    async () => finger.answer(await lock.askKey(), { origin: 'http://localhost:1' }),
    async () => finger.answer(await lock.askKey(), { rpId: 'example.org' }),
    async () => ({ ...stranger.answer(await lock.askKey()), id: earlier.id, rawId: earlier.id }),
    async () => ({}) as never,
  ]
  await lock.askKey()
  for (const answer of answers) {
    lock.close()
    expect((await lock.openByKey(await answer())).succeeded).toBe(false)
    expect(diary.isLocked).toBe(true)
  }
  const answer = finger.answer(await lock.askKey())
  expect((await lock.openByKey(answer)).succeeded).toBe(true)
  lock.close()
  expect((await lock.openByKey(answer)).succeeded).toBe(false)
})

test('a code that is still being checked opens nothing for who comes next, or when the diary is put away', async () => {
  const { diary, lock } = await start(await testFolder())
  await lock.setCode('0427')
  for (const happens of [() => diary.leave(), () => lock.close()]) {
    lock.close()
    const opened = lock.open('0427')
    happens()
    expect((await opened).succeeded).toBe(false)
    expect(diary.isLocked).toBe(true)
  }
})

test('what is asked for while the lock comes down is answered when it is open again', async () => {
  const { diary, lock } = await start(await testFolder())
  await lock.setCode('0427')
  expect(diary.isLocked).toBe(false)
  lock.close()
  let isAnswered = false
  const answered = diary.untilOpen().then(() => {
    isAnswered = true
  })
  await lock.open('1111')
  expect(isAnswered).toBe(false)
  await lock.open('0427')
  await answered
  // A new page must unlock the diary again, unless it has a pass.
  const pass = diary.enter(undefined) ?? undefined
  diary.leave()
  expect([diary.isLocked, diary.enter(undefined), diary.enter('wrong')]).toEqual([true, null, null])
  expect(diary.enter(pass)).not.toBeNull()
  lock.close()
  diary.leave()
  expect(diary.enter(pass)).toBeNull()
})

test('a new code counts for all pages that were open before, but the one where it was set', async () => {
  const { diary, lock } = await start(await testFolder())
  const [other, own] = [0, 1].map(() => {
    diary.leave()
    return diary.enter(undefined) ?? ''
  })
  await lock.setCode('0427')
  diary.leave()
  expect(diary.enter(other)).toBeNull()
  expect(diary.enter(own)).not.toBeNull()
})

test('a lock that the disk refuses is not there, and one that it keeps still opens', async () => {
  const home = await testFolder()
  const { diary, lock } = await start(home)
  const finger = new TestFinger(here)
  const support = join(home, 'support')
  const withoutDisk = async (change: () => Promise<unknown>) => {
    await rename(support, `${support}.away`)
    await expect(change()).rejects.toThrow('ENOENT')
    await rename(`${support}.away`, support)
  }
  await withoutDisk(() => lock.setCode('1111'))
  expect(diary.isSet).toBe(false)
  expect((await lock.setCode('0427')).digits).toBe(4)
  const key = finger.make(await lock.askNewKey())
  await withoutDisk(() => lock.setKey(key, 2))
  expect(diary.state.hasKey).toBe(false)
  await lock.setKey(finger.make(await lock.askNewKey()), 2)

  const answer = finger.answer(await lock.askKey())
  for (const remove of [() => lock.removeByKey(answer), () => lock.removeKey('0427')]) {
    await withoutDisk(remove)
    expect(diary.state).toEqual({ isLocked: false, digits: 4, hasKey: true, wait: 0 })
  }
  expect((await lock.removeKey('0427')).succeeded).toBe(true)
  await withoutDisk(() => lock.removeCode('0427', null))
  expect((await lock.removeCode('0427', null)).succeeded).toBe(true)
  expect((await start(home)).diary.isSet).toBe(false)
})
