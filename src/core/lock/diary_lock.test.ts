/*
 * Tests the lock through the same API that pages use, with real files in a temporary folder and a
 * simulated authenticator. Each test starts its own core, so no lock carries over from one to the
 * next. Challenges are the delicate part: a response is valid only for the latest one and only
 * once, so the order in which they are requested and answered matters throughout.
 */
import { mkdir, rename, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { testFolder } from '#core/files/test_folder.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { createLockApi } from './create_lock_api.ts'
import { DiaryLock } from './diary_lock.ts'
import { ScreenLockHelper } from './passcode_hash.ts'
import { TestWebAuthnDevice } from './test_web_authn_device.ts'
import { WebAuthnKeys } from './web_authn_keys.ts'

const address = 'http://localhost:7310/?key=a'
/**
 * The authenticator signs this origin, so it must match the one in `address`.
 */
const origin = 'http://localhost:7310'

/**
 * Starting again with the same `home` acts like a restart: whatever the new core knows of the lock
 * comes from the disk.
 */
async function startCore(home: string) {
  const locator = await setupLocator({ home, album: '' })
  locator.get(WebAuthnKeys).setPageUrl(address)
  const diary = locator.get(DiaryLock)
  diary.connectPage(undefined)
  return { diary, lock: createLockApi(locator), settings: locator.get(KeyValueStore) }
}

test.each([
  ['a plain passcode', async () => '0427', 0, '0427'],
  ['a passcode hash', () => ScreenLockHelper.encode('0427'), 0, '0427'],
  ['the hash of a longer passcode', () => ScreenLockHelper.encode('04271987'), 0, '04271987'],
  ['a plain passcode and a key of another device', async () => '0427', 2, '0427'],
  ['only a key of another device', async () => '', 1, null],
  ['a truncated hash', async () => 'pbkdf2-sha256$4$120000$00ff', 0, null],
  ['a hash of an unknown kind', async () => 'scrypt$4$1$2$3', 0, null],
])('lets the owner in if the diary has stored %s', async (_, record, appLockType, code) => {
  const home = await testFolder()
  await mkdir(join(home, 'support'))
  // The record is JSON text inside a JSON file, hence the two calls of `JSON.stringify`.
  const stored = { pro_preference: JSON.stringify({ screenLock: await record(), appLockType }) }
  await writeFile(join(home, 'support/preferences.json'), JSON.stringify(stored))
  // The second round reads what the first one stored, so it proves that a converted passcode still
  // opens the diary.
  for (let round = 0; round < 2; round++) {
    const { diary, lock, settings } = await startCore(home)
    // A null code marks a record that no passcode could ever match. Such a diary must start open,
    // or its owner would be shut out for good.
    expect(diary.isLocked).toBe(code !== null)
    if (code !== null) {
      expect((await lock.open('1111')).succeeded).toBe(false)
      expect((await lock.open(code)).succeeded).toBe(true)
    }
    expect(diary.isLocked).toBe(false)
    // A passcode that works is now stored as a hash. The parts of the lock with which nobody could unlock the diary are
    // removed.
    const now = () => settings.record('pro_preference')
    // The record may be rewritten only after `open` has answered, so the test waits for it.
    await vi.waitFor(() => expect(now()?.screenLock).toMatch(code ? /^pbkdf2-sha256\$\d\$/ : /^$/))
    expect(now()?.appLockType).toBe(0)
    // The next round reads the file, so pending writes must be finished first.
    await settings.flushed()
  }
})

test('unlocks only with a valid response of the right key, and only once for each challenge', async () => {
  const { diary, lock } = await startCore(await testFolder())
  const authenticator = new TestWebAuthnDevice(origin)
  const otherAuthenticator = new TestWebAuthnDevice(origin)
  expect(
    (await lock.setKey(authenticator.register(await lock.askNewKey(), { isOwner: false }), 2)).succeeded,
  ).toBe(false)
  expect((await lock.setKey(authenticator.register(await lock.askNewKey()), 2)).succeeded).toBe(true)

  // A genuine response, but the challenge requested below supersedes its own.
  const earlier = authenticator.respond(await lock.askKey())
  // These are functions so that each requests its challenge just before it is used. The fifth
  // carries the id of the right key but the signature of another, so the id alone must not be
  // enough.
  const answers = [
    async () => earlier,
    async () => authenticator.respond(await lock.askKey(), { isOwner: false }),
    async () => authenticator.respond(await lock.askKey(), { origin: 'http://localhost:1' }),
    async () => authenticator.respond(await lock.askKey(), { rpId: 'example.org' }),
    async () => ({ ...otherAuthenticator.respond(await lock.askKey()), id: earlier.id, rawId: earlier.id }),
    async () => ({}) as never,
  ]
  await lock.askKey()
  for (const answer of answers) {
    // Locks before each attempt, so that a wrongly accepted response would show in `isLocked`.
    lock.close()
    expect((await lock.openByKey(await answer())).succeeded).toBe(false)
    expect(diary.isLocked).toBe(true)
  }
  const answer = authenticator.respond(await lock.askKey())
  expect((await lock.openByKey(answer)).succeeded).toBe(true)
  lock.close()
  // The response that has just worked fails now, because its challenge is used up.
  expect((await lock.openByKey(answer)).succeeded).toBe(false)
})

test('ignores a passcode if the page leaves or locks the diary while it is checked', async () => {
  const { diary, lock } = await startCore(await testFolder())
  await lock.setCode('0427')
  for (const interrupt of [() => diary.disconnectPage(), () => lock.close()]) {
    lock.close()
    // Not awaited, so that the interruption comes while the passcode is being checked. The
    // passcode is right, and only the interruption can make it fail.
    const opened = lock.open('0427')
    interrupt()
    expect((await opened).succeeded).toBe(false)
    expect(diary.isLocked).toBe(true)
  }
})

test('answers waiting calls after unlocking, and leaves a new page locked unless it has a valid pass', async () => {
  const { diary, lock } = await startCore(await testFolder())
  await lock.setCode('0427')
  expect(diary.isLocked).toBe(false)
  lock.close()
  let isAnswered = false
  // Nothing is awaited yet: the flag shows below that a wrong passcode doesn't release the waiting
  // call.
  const answered = diary.untilUnlocked().then(() => {
    isAnswered = true
  })
  await lock.open('1111')
  expect(isAnswered).toBe(false)
  await lock.open('0427')
  await answered
  // A new page must unlock the diary again, unless it has a valid pass.
  const pass = diary.connectPage(undefined) ?? undefined
  diary.disconnectPage()
  // The array is filled from left to right, so `isLocked` is read before the two attempts to
  // connect.
  expect([diary.isLocked, diary.connectPage(undefined), diary.connectPage('wrong')]).toEqual([
    true,
    null,
    null,
  ])
  // The refused attempts haven't spoilt the valid pass.
  expect(diary.connectPage(pass)).not.toBeNull()
  // Locking on purpose ends the pass, whereas merely leaving the page doesn't.
  lock.close()
  diary.disconnectPage()
  expect(diary.connectPage(pass)).toBeNull()
})

test('locks out all earlier pages after a new passcode, except the one that set it', async () => {
  const { diary, lock } = await startCore(await testFolder())
  // Both pages connect while no passcode is set, so both get a pass. `own` connects last and is
  // thus the page that sets the passcode.
  const [other, own] = [0, 1].map(() => {
    diary.disconnectPage()
    return diary.connectPage(undefined) ?? ''
  })
  await lock.setCode('0427')
  diary.disconnectPage()
  expect(diary.connectPage(other)).toBeNull()
  expect(diary.connectPage(own)).not.toBeNull()
})

test('keeps the old lock if the disk refuses a change', async () => {
  const home = await testFolder()
  const { diary, lock } = await startCore(home)
  const authenticator = new TestWebAuthnDevice(origin)
  const support = join(home, 'support')
  // Moves the folder away so that writing fails with ENOENT, then puts it back for the next step.
  const withoutDisk = async (change: () => Promise<unknown>) => {
    await rename(support, `${support}.away`)
    await expect(change()).rejects.toThrow('ENOENT')
    await rename(`${support}.away`, support)
  }
  await withoutDisk(() => lock.setCode('1111'))
  expect(diary.isSet).toBe(false)
  // This also proves that '1111' left no trace: if it were still set, different digits would
  // throw.
  expect((await lock.setCode('0427')).digits).toBe(4)
  const key = authenticator.register(await lock.askNewKey())
  await withoutDisk(() => lock.setKey(key, 2))
  expect(diary.state.hasKey).toBe(false)
  // Registers anew, because the failed attempt has already used up the challenge of `key`.
  await lock.setKey(authenticator.register(await lock.askNewKey()), 2)

  const answer = authenticator.respond(await lock.askKey())
  for (const remove of [() => lock.removeByKey(answer), () => lock.removeKey('0427')]) {
    await withoutDisk(remove)
    // Neither failed removal may take away half of the lock: the passcode and the key must both
    // still be there.
    expect(diary.state).toEqual({ isLocked: false, digits: 4, hasKey: true, wait: 0 })
  }
  expect((await lock.removeKey('0427')).succeeded).toBe(true)
  // Null is enough as the key's answer, since the key was removed just before.
  await withoutDisk(() => lock.removeCode('0427', null))
  expect((await lock.removeCode('0427', null)).succeeded).toBe(true)
  // A fresh core finds no lock, so the removal has reached the disk and not just the memory.
  expect((await startCore(home)).diary.isSet).toBe(false)
})
