/*
 * Runs the settings store and the secret store against real files in a temporary folder. A test
 * changes settings, waits for `flushed`, and often opens a second store on the same folder, which
 * acts as a restart because it starts from what is on the disk. Several tests damage, edit or move
 * the files in between, to check what comes back from the file, its backup copy or memory. A copy
 * is due five seconds after the last change, so tests that need one fake that timer.
 */
import { existsSync } from 'node:fs'
import { mkdir, readdir, readFile, rename, rm, utimes, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test, vi } from 'vitest'
import { isSettingValue } from '#common/settings/setting_value.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { BackedUpJsonFile } from './backed_up_json_file.ts'
import { KeyValueStore } from './key_value_store.ts'
import { SecretStore } from './secret_store.ts'

const openSettings = async (folder: string) =>
  KeyValueStore.open(join(folder, 'preferences.json'), await SecretStore.open(join(folder, 'secrets.json')))

test('returns a value at once, and after a restart', async () => {
  const folder = await testFolder()
  const settings = await openSettings(folder)
  const history = ['sea']
  settings.put('search_history', history)
  // `put` stores a copy of the array, so this later push must not reach the setting.
  history.push('changed by its owner')
  settings.put('theme_mode', 2)
  // 3.5 is not a supported value. `put` ignores it, and the 2 from before stays.
  settings.put('theme_mode', 3.5)
  settings.put('gone', true)
  settings.remove('gone')

  const expected = { search_history: ['sea'], theme_mode: 2 }
  expect(settings.snapshot()).toEqual(expected)
  await settings.flushed()
  expect((await openSettings(folder)).snapshot()).toEqual(expected)
})

test('tells listeners each change and its origin', async () => {
  const settings = await openSettings(await testFolder())
  const changes: unknown[] = []
  const stop = settings.onChanged((...change) => changes.push(change))
  settings.put('app_icon', 'renewed')
  settings.put('theme_mode', 1, 'page')
  settings.remove('app_icon')
  stop()
  settings.put('app_icon', 'later')
  expect(changes).toEqual([
    ['app_icon', 'renewed', 'core'],
    ['theme_mode', 1, 'page'],
    ['app_icon', null, 'core'],
  ])
})

test('keeps unreadable files beside the new one, also earlier ones', async () => {
  const folder = await testFolder()
  const file = join(folder, 'preferences.json')
  // The first text isn't JSON. The second is, but it isn't an object, so it counts as damaged too.
  // Its copy gets the suffix `.2` because the first round has taken the plain name.
  for (const damaged of ['{"theme_mo', '[]']) {
    await writeFile(file, damaged)
    const settings = await openSettings(folder)
    settings.put('theme_mode', 1)
    await settings.flushed()
  }
  expect((await readdir(folder)).sort()).toEqual([
    'preferences.json',
    'preferences.json.unreadable',
    'preferences.json.unreadable.2',
  ])
  expect(await readFile(`${file}.unreadable`, 'utf8')).toBe('{"theme_mo')
})

test('reads the intact values of a truncated file, including the lock', async () => {
  const folder = await testFolder()
  const file = join(folder, 'preferences.json')
  const lock = { pro_preference: '{"screenLock":"1234"}', theme_mode: 2 }
  const whole = JSON.stringify({ ...lock, search_history: ['sea'] })
  // Cuts the text inside "sea". The two members before it are still complete and can be read one
  // by one.
  await writeFile(file, whole.slice(0, -6))
  // With a full disk the new file can't be written. The old file must still exist afterwards.
  const full = () => Promise.reject(new Error('full'))
  // `full` is called before anything is written, so its error leaves the truncated file untouched
  // for the next opening.
  await expect((await BackedUpJsonFile.open(file, isSettingValue, full)).flushed()).rejects.toThrow('full')
  await (await openSettings(folder)).flushed()
  const settings = await openSettings(folder)
  expect([settings.record('pro_preference')?.screenLock, settings.get('theme_mode')]).toEqual(['1234', 2])
  expect(await readFile(`${file}.unreadable`, 'utf8')).toBe(whole.slice(0, -6))
})

test.each([
  ['is empty', (file: string) => writeFile(file, '')],
  ['contains only zeros', (file: string) => writeFile(file, Buffer.alloc(300))],
  ['is missing', (file: string) => rm(file)],
])(
  'restores settings and secrets from their copies if a file %s after a power cut',
  async (_, damageFile) => {
    const folder = await testFolder()
    vi.useFakeTimers({ toFake: ['setTimeout'] })
    const settings = await openSettings(folder)
    settings.put('pro_preference', '{"screenLock":"1234"}')
    settings.put('theme_mode', 2)
    await settings.flushed()
    // Both stores created their copy timers while `setTimeout` was faked, so this fires them at
    // once. It doesn't wait for the copies to be written, hence the wait for the files below.
    vi.advanceTimersByTime(5000)
    vi.useRealTimers()
    const files = ['preferences.json', 'secrets.json'].map((name) => join(folder, name))
    await vi.waitUntil(() => files.every((file) => existsSync(`${file}.copy`)))

    // The damage also changes the modification time or removes the file, so the checksum in the
    // copy no longer matches. The values are then read from the copy member by member.
    for (const file of files) await damageFile(file)
    const after = await openSettings(folder)
    expect([after.record('pro_preference')?.screenLock, after.get('theme_mode')]).toEqual(['1234', 2])
    // Opening a damaged file starts writing the restored values in the background. This waits
    // until they are on the disk.
    await after.flushed()
  },
)

test('restores a lock that a flipped bit has removed, but accepts edits of the file', async () => {
  const folder = await testFolder()
  const [file, time] = [join(folder, 'secrets.json'), new Date(0)]
  const storedPasscode = async () => (await openSettings(folder)).record('pro_preference')?.screenLock
  vi.useFakeTimers({ toFake: ['setTimeout'] })
  const settings = await openSettings(folder)
  settings.put('pro_preference', '{"screenLock":"1234"}')
  await settings.flushed()
  // The checksum in the copy includes the modification time, so a known time must be set before
  // the copy is written.
  await utimes(file, time, time)
  vi.advanceTimersByTime(5000)
  vi.useRealTimers()
  await vi.waitUntil(() => existsSync(`${file}.copy`))

  const text = await readFile(file, 'utf8')
  // This write gives the file a new modification time. The checksum no longer matches, so the file
  // counts as edited and its 1235 wins over the copy's 1234.
  await writeFile(file, text.replace('1234', '1235'))
  expect(await storedPasscode()).toBe('1235')
  // "c" and "b" differ in one bit. The file stays valid JSON, but the lock is no longer found
  // under its name.
  await writeFile(file, text.replace('screenLock', 'screenLobk'))
  // Damage doesn't change the modification time.
  await utimes(file, time, time)
  expect(await storedPasscode()).toBe('1234')
})

test('reports a failed write, keeps the old file, and writes again later', async () => {
  const folder = join(await testFolder(), 'support')
  const movedFolder = `${folder}.away`
  await mkdir(folder)
  const settings = await openSettings(folder)
  settings.put('theme_mode', 1)
  await settings.flushed()

  // Simulates a disk that was removed.
  await rename(folder, movedFolder)
  settings.put('theme_mode', 2)
  await expect(settings.flushed()).rejects.toThrow('ENOENT')
  expect(settings.get('theme_mode')).toBe(2)
  await rename(movedFolder, folder)
  expect((await openSettings(folder)).get('theme_mode')).toBe(1)

  // No new `put` is needed: the failed change still counts as unwritten, so `flushed` tries it
  // again.
  await settings.flushed()
  expect((await openSettings(folder)).get('theme_mode')).toBe(2)
})
