/*
 * Tests when `SyncScheduler` starts a sync, where it syncs, and what it answers when it doesn't
 * start one. Most tests build a device with `control`, whose stubbed `performSync` records the
 * destination, so `places` shows which runs got that far. Network kinds are mocked, and the clock
 * is moved by an offset apart from the timers. Since a run goes on after `start` returns, the
 * tests poll with `vi.waitFor` before they count runs or start the next one.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AliSyncConfig } from '#common/records/sync/ali_sync_config.ts'
import { SarnicBaiduAuth } from '#common/records/sync/baidu_account.ts'
import { SyncPreference } from '#common/records/sync/sync_preference.ts'
import { now, setClockOffset } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { AppDb } from '#core/db/app_db.ts'
import { rowOf } from '#core/db/test_diary.ts'
import { ThisDeviceFacts } from '#core/device/this_device_facts.ts'
import { Jobs } from '#core/jobs/jobs.ts'
import { NewPhotoConverter } from '#core/media/new_photo_converter.ts'
import { HeicJpgDisplayCache } from '#core/pictures/heic_jpg_display_cache.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { SyncManager } from '#core/sync/engine/sync_manager.ts'
import { testDevice } from '#core/sync/test_device.ts'
import { getNetworkTypes } from './get_network_types.ts'
import { SyncScheduler } from './sync_scheduler.ts'

vi.mock('./get_network_types.ts', { spy: true })

const minute = 60_000
const auth = SarnicBaiduAuth.of({
  ...{ expiresIn: 0 as Instant, accessToken: 'a', refreshToken: 'b', sessionSecret: '', sessionKey: '' },
  scope: '',
})

const aliSyncConfig = AliSyncConfig.of({})

// Gives each test a network that isn't mobile, whatever the computer running the tests is
// connected to.
beforeEach(() => void vi.mocked(getNetworkTypes).mockReturnValue(new Set(['ethernet'])))
afterEach(() => {
  vi.useRealTimers()
  setClockOffset(0)
})

/** Creates a device for tests that doesn't really sync. It only adds the location of each sync to `syncedTypes`. */
async function control(preference: Partial<SyncPreference>) {
  // The given preference is spread last, so a test can override these defaults, for example to set
  // an account to null.
  const { locator, api } = await testDevice('Phone', {
    preference: { localSyncDir: '/somewhere', baiDuSyncConfig: auth, aliSyncConfig, ...preference },
    webDav: { url: 'https://dav.example' },
  })
  const syncedTypes: string[] = []
  vi.spyOn(locator.get(SyncManager), 'performSync').mockImplementation(async ({ runtimeType }) => {
    syncedTypes.push(runtimeType)
  })
  return { locator, api, places: syncedTypes, control: locator.get(SyncScheduler) }
}

// The second row shows that the two choices differ: with Baidu and WebDAV both on, the timer's
// side picks Baidu, but the button picks WebDAV. With iCloud alone, neither syncs.
test.each([
  ['aDrive', 'aDrive', { aliYunSync: true, webDAVSync: true }],
  ['baidu', 'webDav', { baiduSync: true, webDAVSync: true }],
  ['local', 'local', { localSync: true }],
  [undefined, undefined, { iCloudSync: true }],
])('syncs automatically with %s, and by the button with %s', async (byItself, byButton, preference) => {
  const { control: syncs, api, places } = await control(preference)
  syncs.schedule()
  await vi.waitFor(() => expect(places[0]).toBe(byItself))
  // The automatic run may still be going on and keep this one from starting. The call is repeated
  // until it starts a run or answers that no sync method is set.
  await vi.waitFor(() => expect([null, '请先设置同步方式']).toContain(api.sync.start('sync')))
  await vi.waitFor(() => expect(places[1]).toBe(byButton))
})

test('reports how many photos are still being converted, and ends at once with the core', async () => {
  const { locator, api, control: syncs, places } = await control({ localSync: true })
  const [db, photos] = [locator.get(AppDb), locator.get(NewPhotoConverter)]
  const names = ['a.heic', 'b.heic', 'c.heic']
  db.add({ diaries: [rowOf.diary('a')], medias: names.map((name) => rowOf.media(name, { diary: 'a' })) })
  const ready: (() => void)[] = []
  // Keeps each conversion pending until the test calls its function in `ready`.
  vi.spyOn(locator.get(HeicJpgDisplayCache), 'resolve').mockImplementation(
    (file) => new Promise((resolve) => ready.push(() => resolve(file))),
  )
  for (const name of names) photos.add(name)
  void photos.processAll()
  // Null means that the run has begun, although three photos are unfinished. It waits for them
  // inside the job.
  expect(syncs.start('sync')).toBeNull()
  for (const left of [3, 2]) {
    await vi.waitFor(async () => expect((await api.sync.log()).newest).toContain(`还剩 ${left} 张`))
    // Finishes one conversion, so the log must go from 3 to 2.
    ready.shift()?.()
  }
  // At least one conversion is still pending here. Ending the jobs must not wait for it, and the
  // run must stop before it reaches `performSync`.
  await locator.get(Jobs).end()
  expect(places).toEqual([])
})

// The last two columns are the answers to an automatic start and to the user's. Null means that a
// run begins; any text, even an empty one, means that none does. A mobile network next to Ethernet
// still counts as mobile, and only Wi-Fi lifts the restriction.
test.each([
  [['mobile'], true, '', null],
  [['mobile', 'ethernet'], true, '', null],
  [['mobile', 'wifi'], true, null, null],
  [['mobile'], false, null, null],
  [[], false, '请检查网络', '请检查网络'],
] as const)(
  'decides whether to sync over %j if "Wi-Fi only" is %s',
  async (kinds, webDAVSyncWifiOnly, byItself, asked) => {
    vi.mocked(getNetworkTypes).mockReturnValue(new Set(kinds))
    const { control: syncs, places } = await control({ webDAVSync: true, webDAVSyncWifiOnly })
    expect(syncs.start('sync', 'webDav', false)).toBe(byItself)
    await vi.waitFor(() => expect(places).toHaveLength(byItself === null ? 1 : 0))
    // Repeated because the automatic run from above may not have ended yet.
    await vi.waitFor(() => expect(syncs.start('sync', 'webDav')).toBe(asked))
    // Syncing with a local folder needs no network.
    await vi.waitFor(() => expect(syncs.start('sync', 'local')).toBeNull())
  },
)

test('syncs with a server when its interval has passed, and with a folder at any time', async () => {
  const {
    control: syncs,
    places,
    locator,
  } = await control({
    webDAVSync: true,
    webDAVSyncInterval: 5 * minute,
    webDAVSyncTime: now(),
  })
  // `Date` stays real, so advancing the timers doesn't move the clock. The test can shift each on
  // its own.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  syncs.schedule()
  await vi.waitFor(() => expect(places).toHaveLength(1))
  // Each pair holds the minutes by which the clock moves and the total of runs expected then.
  // After 4 minutes the interval of 5 hasn't passed; 2 more make 6, so the second run starts;
  // another 5 bring the third.
  for (const [minutes, runs] of [
    [4, 1],
    [2, 2],
    [5, 3],
    // Simulates that the computer's clock was far ahead and is corrected now.
    [-1000, 4],
  ] as const) {
    // `now() - Date.now()` is the current offset, so the shifts add up: 4, 6, 11 and then -989
    // minutes.
    setClockOffset(now() - Date.now() + minutes * minute)
    // While a phone sleeps, its clock goes on, but timers stand still.
    vi.advanceTimersByTime(2 * minute)
    await vi.waitFor(() => expect(places).toHaveLength(runs))
  }
  // The last run has only just ended, so nothing is due for the server.
  syncs.syncIfDue()
  expect(places).toHaveLength(4)

  const settings = locator.get(KeyValueStore)
  const folder = { localSync: true, localSyncDir: '/somewhere', localSyncTime: now() }
  // Replaces the whole preference, which also turns WebDAV off. The folder's last sync is set to
  // this moment, yet the next call must sync.
  settings.put('sync_preference', SyncPreference.toJsonText(SyncPreference.of(folder)))
  syncs.syncIfDue()
  await vi.waitFor(() => expect(places.at(-1)).toBe('local'))
})

test('makes up for a sync that was due without a network as soon as there is one', async () => {
  const { control: syncs, places } = await control({ webDAVSync: true })
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  syncs.schedule()
  await vi.waitFor(() => expect(places).toHaveLength(1))
  setClockOffset(61 * minute)
  vi.mocked(getNetworkTypes).mockReturnValue(new Set())
  // The timer fires while there is no network. This attempt must not count as a sync.
  vi.advanceTimersByTime(2 * minute)
  vi.mocked(getNetworkTypes).mockReturnValue(new Set(['wifi']))
  // The clock hasn't moved since the failed attempt, so the second run shows that the sync stayed
  // due and that the timer tries again well before another interval has passed.
  vi.advanceTimersByTime(2 * minute)
  await vi.waitFor(() => expect(places).toHaveLength(2))
})

test.each([
  ['aliYunSync', { aliSyncConfig: null }],
  ['baiduSync', { baiDuSyncConfig: null }],
] as const)('with %s on, reports an unauthorized drive once after each start', async (on, account) => {
  const { api, locator, sync } = await testDevice('Phone', { preference: { [on]: true, ...account } })
  const syncs = locator.get(SyncScheduler)
  // `schedule` returns nothing, so `?? null` supplies the answer that `start` gives when a run
  // begins.
  const outcome = await sync(() => syncs.schedule() ?? null)
  expect(outcome).toMatchObject({ succeeded: false, reconfigure: true, isStartedByUser: false })
  api.sync.syncIfDue()
  // The failure has been reported once, so a further automatic start is turned down without a
  // message.
  expect(syncs.start('sync', undefined, false)).toBe('')
})

test('does not store a generated device name as one that the user has chosen', async () => {
  const { locator } = await testDevice('', {})
  // Without a model name from the system, a name has to be generated.
  locator.get(ThisDeviceFacts).deviceModel = ''
  const syncs = locator.get(SyncScheduler)
  const { deviceName } = await syncs.toSyncConfig('local')
  expect(deviceName).toMatch(/^Diary\d{4}$/)
  // The generated name is random, so getting the same one for another sync type shows that it is
  // kept and not drawn anew.
  expect(await syncs.toSyncConfig('webDav')).toMatchObject({ deviceName })
  expect(syncs.preference.deviceName).toBe('')
})
