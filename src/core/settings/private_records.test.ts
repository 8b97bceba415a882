/*
 * Runs the settings store and the secrets store together on real files in a new folder for each
 * test. A test puts records or writes raw files, waits for the flush, then reads the files as text
 * or opens a second pair of stores, as a restart would. Records must come back whole through
 * `record`, while tokens and passwords may stand neither in `preferences.json` nor in the snapshot
 * for the page. The later tests start from files that an earlier version, a broken write or a
 * newer version could have left.
 */
import { readFile, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { DiaryUser } from '#common/records/account/user_profile.ts'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import { WebDAVInfo } from '#common/records/sync/web_dav_info.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { KeyValueStore } from './key_value_store.ts'
import { SecretStore } from './secret_store.ts'

/**
 * The secrets are opened first because the settings store takes them as an argument. A second call
 * with the same folder sees only what the first pair has already written to the disk.
 */
const open = async (folder: string) =>
  KeyValueStore.open(join(folder, 'preferences.json'), await SecretStore.open(join(folder, 'secrets.json')))

const auth = {
  expiresIn: 5,
  accessToken: 'b-access',
  refreshToken: 'b-refresh',
  sessionSecret: 'b-secret',
  sessionKey: 'b-key',
  scope: 'all',
}
const preference = SyncPreference.fromJson({
  baiduSync: true,
  aliSyncConfig: { nickname: 'Ann', accessToken: 'a-access', refreshToken: 'a-refresh' },
  baiDuSyncConfig: auth,
})
/**
 * Each token in `preference` has its own value and must be listed here, since a token that is
 * missing from this list would go unchecked.
 */
const secrets = ['a-access', 'a-refresh', 'b-access', 'b-refresh', 'b-secret', 'b-key']

test('hides tokens from the settings file and the page', async () => {
  const folder = await testFolder()
  const settings = await open(folder)
  settings.put('sync_preference', SyncPreference.toJsonText(preference))
  settings.put('theme_mode', 1)
  // Without this wait, the second store could open the files before the changes are in them.
  await settings.flushed()

  // The tokens are joined to the record again when it is read, so hiding them must lose nothing.
  expect((await open(folder)).record('sync_preference')).toEqual(preference)
  const file = await readFile(join(folder, 'preferences.json'), 'utf8')
  const page = JSON.stringify(settings.snapshot())
  for (const secret of secrets) expect(file + page).not.toContain(secret)
})

test('keeps hidden tokens when the page writes a record, and replaces those that it sends', async () => {
  const settings = await open(await testFolder())
  settings.put('sync_preference', SyncPreference.toJsonText(preference))
  // This is what a page gets to see: the record without its tokens. Both writes below start from
  // it.
  const seen = SyncPreference.fromString(String(settings.snapshot().sync_preference))
  const write = (record: SyncPreference) =>
    settings.put('sync_preference', SyncPreference.toJsonText(record), 'page')

  // The page sends no Baidu tokens here, yet `b-access` and the others must survive. Setting
  // `aliSyncConfig` to null is different: it drops the tokens of that account too.
  write({ ...seen, baiduSync: false, aliSyncConfig: null })
  expect(settings.record('sync_preference')).toEqual({ ...preference, baiduSync: false, aliSyncConfig: null })
  // This brings the nickname back, but not the token: `a-access` was dropped by the write before,
  // so the access token stays empty.
  write(seen)
  expect(settings.record('sync_preference')?.aliSyncConfig).toMatchObject({
    nickname: 'Ann',
    accessToken: '',
  })

  settings.put('web_dav', WebDAVInfo.toJsonText({ url: 'https://a', user: 'ann', password: 'old' }), 'page')
  settings.put('web_dav', WebDAVInfo.toJsonText({ url: 'https://b', user: 'ann', password: 'new' }), 'page')
  expect(settings.record('web_dav')).toEqual({ url: 'https://b', user: 'ann', password: 'new' })
  // Removing the record must remove its hidden password as well. Otherwise the next record, which
  // has no password, would pick up `new`.
  settings.remove('web_dav')
  settings.put('web_dav', '{"url":"https://b"}')
  expect(settings.record('web_dav')?.password).toBe('')
})

test('moves a token of an earlier version to the secrets, and keeps the user signed in', async () => {
  const folder = await testFolder()
  const file = join(folder, 'preferences.json')
  const user = DiaryUser.of({ nickname: 'Ann', email: 'ann@example.org', token: 'left-behind' })
  // The token stands in plain text in the settings file, and there is no `secrets.json` yet.
  await writeFile(file, JSON.stringify({ user: DiaryUser.toJsonText(user) }))
  const settings = await open(folder)
  // The record is complete right after opening, before anything has been moved on the disk.
  expect(settings.record('user')).toEqual(user)
  await settings.flushed()
  expect(await readFile(file, 'utf8')).not.toContain('left-behind')
  expect((await open(folder)).record('user')).toEqual(user)
})

test('keeps the lock of a damaged record, and stores the damaged text among the secrets', async () => {
  const folder = await testFolder()
  // The first and third text break off in the middle of a string. The other two are valid JSON,
  // but hold a value that can't be read as it stands, such as the birthday `May`.
  const stored = {
    pro_preference: '{"screenLock":"1234","appLockType":2,"emojis":7,"locations":"Pa',
    user: '{"nickname":"Ann","birthday":"May","token":"left-behind"}',
    web_dav: '{"url":"https://a","password":"opensesa',
    diary_preference: '{"showTime":false,"imageStyle":"mosaic"}',
  }
  await writeFile(join(folder, 'preferences.json'), JSON.stringify(stored))
  const settings = await open(folder)
  // Members before the break are kept, so the lock still holds. `locations` was cut off after `Pa`
  // and falls back to empty instead of keeping half a value.
  expect(settings.record('pro_preference')).toMatchObject({
    screenLock: '1234',
    appLockType: 2,
    locations: '',
  })
  await settings.flushed()
  const secrets = JSON.parse(await readFile(join(folder, 'secrets.json'), 'utf8'))
  const { diary_preference, ...withSecrets } = stored
  for (const [key, text] of Object.entries(withSecrets)) expect(secrets[`${key}.unreadable`]).toBe(text)

  // This record can only be read by a newer app version. As it has no secrets, it isn't changed until something is saved.
  expect(settings.get('diary_preference.unreadable')).toBeNull()
  // Putting back the same text already counts as saving, and from then on the original text is
  // kept under the `.unreadable` key.
  settings.put('diary_preference', String(settings.get('diary_preference')))
  expect(settings.get('diary_preference.unreadable')).toBe(diary_preference)
  await settings.flushed()
  // `opensesa` is only the beginning of a password. Even a part of a secret must leave the
  // settings file.
  expect(await readFile(join(folder, 'preferences.json'), 'utf8')).not.toMatch(/left-behind|opensesa/)
})

test('adds separately stored secrets to their records, and ignores unreadable ones', async () => {
  const folder = await testFolder()
  const user = '{"email":"ann@example.org"}'
  const web_dav = '{"url":"https://a"}'
  await writeFile(join(folder, 'preferences.json'), JSON.stringify({ user, web_dav }))
  // The secret of `user` breaks off, so its token becomes empty and not `hal`, and the rest of
  // that record stays usable. One damaged secret must not affect the password of the other record.
  const storedSecrets = { user: '{"token":"hal', web_dav: '{"password":"opensesame"}' }
  await writeFile(join(folder, 'secrets.json'), JSON.stringify(storedSecrets))
  const settings = await open(folder)
  expect(settings.record('user')).toMatchObject({ email: 'ann@example.org', token: '' })
  expect(settings.record('web_dav')).toMatchObject({ url: 'https://a', password: 'opensesame' })
})
