/*
 * Syncs simulated devices through simulated cloud drives and checks what the user would see: the
 * entries, the photos, the outcome of a sync and its log. `startDrive` starts one drive and
 * returns `enter`, which creates a device, points it at the drive's host and completes the
 * authorization without a browser. Several tests then change the state of the shared drive, such
 * as its tokens, files or next responses, and check how the next `sync()` copes. The clock offset
 * and the spy on a controller's prototype reach beyond one test, so they are undone in
 * `onTestFinished`.
 */
import { readFile } from 'node:fs/promises'
import type { ServerResponse } from 'node:http'
import { expect, onTestFinished, test, vi } from 'vitest'
import { hasUnsyncedChangesKey } from '#common/records/sync/sync_job.ts'
import { setClockOffset } from '#common/time/clock.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { DriveAuthorization } from '#core/sync/authorization/drive_authorization.ts'
import { ADriveDataController } from '#core/sync/remote/ali_yun/a_drive_data_controller.ts'
import { BaiduDataController } from '#core/sync/remote/baidu/baidu_data_controller.ts'
import { type TestDevice, testDevice } from '#core/sync/test_device.ts'
import { TestAliYun } from './test_ali_yun.ts'
import { TestBaidu } from './test_baidu.ts'
import type { TestDrive } from './test_drive.ts'

const success = { succeeded: true }

/**
 * The order matters: tests for a single drive pick it by position, the first for Aliyun Drive and
 * the second for Baidu Netdisk.
 */
const drives = [
  ['Aliyun Drive', 'aliYunDriver', { aliYunSync: true }, () => new TestAliYun()],
  ['Baidu Netdisk', 'baiduDriver', { baiduSync: true }, () => new TestBaidu()],
] as const satisfies readonly Kind[]

type Kind = readonly [string, 'aliYunDriver' | 'baiduDriver', object, () => TestDrive]

/** Starts a simulated cloud drive. `addDevice` creates a device and authorizes it like a user would. */
async function startDrive([, type, preference, make]: Kind) {
  const drive = await make().start()
  const { host } = drive
  // All hosts lead to the same simulated server, which tells requests apart by path. The client
  // secret is a recognizable word, so that a test can search the logs for it.
  const services = {
    aliYunHost: host,
    baiduHost: host,
    baiduOpenHost: host,
    baiduUploadHost: host,
    aliYunClientSecret: 'hush',
  }
  const addDevice = async (name: string, isWaiting = false) => {
    const device = await testDevice(name, { preference, services })
    // Wait until the device has processed the change events of its first entries.
    await new Promise(setImmediate)
    // Must be set before the authorization, which starts a sync by itself if changes are waiting.
    // With false, the first upload happens only when the test calls `sync()`.
    device.locator.get(KeyValueStore).put(hasUnsyncedChangesKey, isWaiting)
    await completeAuthorization(device, new URL(device.api.sync.authorize(type)).searchParams)
    return device
  }
  return { drive, enter: addDevice }
}

/** Simulates the cloud drive's authorization page, which redirects back with a code and the `state` of the request. */
async function completeAuthorization(
  { locator }: TestDevice,
  asked: URLSearchParams,
  state = asked.get('state') ?? '',
) {
  // The redirect address may have a query of its own, so the code and the state are added to it
  // instead of replacing it.
  const back = new URL(asked.get('redirect_uri') ?? '').searchParams
  back.set('code', 'once')
  back.set('state', state)
  let words = ''
  // Only stands in for the two methods given here. `end` keeps the text of the page that the user
  // would see, and the tests look for success or failure in it.
  const response = { setHeader() {}, end: (text: string) => (words = text) } as unknown as ServerResponse
  await locator.get(DriveAuthorization).handleRedirect(back, response)
  return words
}

test.each(drives)(
  'syncs two devices through %s, even after interrupted uploads and with expired tokens',
  async (...kind) => {
    const { drive, enter } = await startDrive(kind)
    const phone = await enter('Phone')
    await phone.write('a', 'sunny', 'sea 海.jpg')
    // 6,000,000 bytes, as each of the 2,000,000 repetitions has three.
    const longContent = 'tea'.repeat(2_000_000)
    await phone.write('b', 'sunny', 'tea.jpg', longContent)
    expect(await phone.sync()).toMatchObject(success)

    // Simulates that one photo was only uploaded in part, as by earlier app versions, and that all access tokens have expired.
    drive.files = drive.files.map((file) =>
      file.name === 'sea 海.jpg' ? { ...file, content: Buffer.from('sea') } : file,
    )
    // The refresh tokens stay valid. The phone's next request is refused, and it has to exchange
    // its refresh token, which works only once, for a new pair.
    drive.access.clear()
    expect(await phone.sync()).toMatchObject(success)
    const tablet = await enter('Tablet')
    expect(await tablet.sync()).toMatchObject(success)
    expect(tablet.moods()).toEqual(['a sunny', 'b sunny'])
    for (const { image } of [phone, tablet]) {
      // A photo written without explicit content contains its own name, which is 11 bytes in
      // UTF-8. The partial upload had only the 3 bytes of "sea", so this fails if the phone didn't
      // replace it.
      expect(await readFile(image('sea 海.jpg'), 'utf8')).toBe('sea 海.jpg')
      // Compares outside of `expect`, so that a failure reports just false instead of millions of
      // characters.
      expect((await readFile(image('tea.jpg'), 'utf8')) === longContent).toBe(true)
    }

    // The renewed access tokens were stored, so the next sync can use them.
    drive.access.clear()
    expect(await phone.sync()).toMatchObject(success)
    drive.access.clear()
    // Without a valid refresh token there is no way to get a new access token, so the user must
    // authorize the drive again.
    drive.refresh.clear()
    expect(await phone.sync()).toMatchObject({ succeeded: false, reconfigure: true })
    // The simulated tokens look like "access 3" and "refresh 3". Neither they nor the client
    // secret may appear in the logs.
    expect(await phone.readLogs()).not.toMatch(/(access|refresh) \d|hush/)
    expect(phone.moods()).toEqual(['a sunny', 'b sunny'])
  },
)

test.each(drives)(
  'on %s, continues a sync when another device deletes a snapshot during its download',
  async (...kind) => {
    const { drive, enter } = await startDrive(kind)
    const phone = await enter('Phone')
    const tablet = await enter('Tablet')
    await phone.write('a', 'sunny')
    expect(await phone.sync()).toMatchObject(success)
    const controller = kind[1] === 'baiduDriver' ? BaiduDataController : ADriveDataController
    // The spy is on the prototype because the test has no access to the controller instance that a
    // sync uses. It would affect later tests too if it weren't restored.
    const download = vi.spyOn(controller.prototype, 'downloadFile')
    onTestFinished(() => download.mockRestore())
    // Only the first download fails, and later ones use the real method again. The file is removed
    // before the error is thrown, so a new listing no longer contains it.
    download.mockImplementationOnce(async ({ name }) => {
      drive.files = drive.files.filter((file) => file.name !== name)
      throw new Error('gone')
    })
    expect(await tablet.sync()).toMatchObject(success)
  },
)

test.each(drives)('on %s, merges the last change of a device whose clock was set back', async (...kind) => {
  // Registered first, so that the clock is right again for later tests even if an expectation
  // fails.
  onTestFinished(() => setClockOffset(0))
  const { enter } = await startDrive(kind)
  const phone = await enter('Phone')
  const tablet = await enter('Tablet')
  await phone.write('a', 'sunny')
  for (const device of [phone, tablet]) expect(await device.sync()).toMatchObject(success)
  // Sets the clock back by 86,400,000,000 ms, which is 1000 days. The phone's next change thus
  // appears much older than the entry that both devices already have, but must still win on the
  // tablet.
  setClockOffset(-1000 * 24 * 3_600_000)
  await phone.write('a', 'rain')
  expect(await phone.sync()).toMatchObject(success)
  setClockOffset(0)
  expect(await tablet.sync()).toMatchObject(success)
  expect(tablet.moods()).toEqual(['a rain'])
})

// Each row has the drive, the exact path whose next request is refused, the response body and a
// part of the expected message. The status is 429 in all rows, so the messages can only differ
// because of the path or the body.
test.each([
  ['aliYunDriver', '/adrive/v1.0/openFile/complete', { code: 'QuotaExhausted.Drive' }, '空间不足'],
  ['aliYunDriver', '/adrive/v1.0/openFile/list', { code: 'TooManyRequests' }, '过于频繁'],
  ['aliYunDriver', '/adrive/v1.0/user/getDriveInfo', { code: 'PermissionDenied' }, '重新配置'],
  ['baiduDriver', '/rest/2.0/xpan/multimedia', { errno: 31034 }, '过于频繁'],
] as const)('tells the user what to do when %s refuses %s', async (type, path, body, words) => {
  const kind = drives.find(([, drive]) => drive === type) as Kind
  const { drive, enter } = await startDrive(kind)
  const phone = await enter('Phone')
  await phone.write('a', 'sunny', 'sea.jpg')
  // Added after the authorization, so that only requests of the sync can use up the refusal.
  drive.refusals.push({ path, status: 429, body })
  expect(await phone.sync()).toMatchObject({ succeeded: false, message: expect.stringContaining(words) })
  // The refusal is used up, so a second sync succeeds without any action. The exception is the row
  // whose message asks the user to configure the drive again.
  if (!words.includes('重新')) expect(await phone.sync()).toMatchObject(success)
})

test('uploads pending changes as soon as Baidu Netdisk is authorized', async () => {
  const [, kind] = drives
  const { drive, enter } = await startDrive(kind)
  await enter('Phone', true)
  // The test never calls `sync()`. The upload runs in the background, so the check is repeated
  // until the newest file on the drive is a snapshot.
  await expect.poll(() => drive.files.at(-1)?.name).toMatch(/_db\.zip$/)
})

test('accepts an authorization only for its own request, and only once', async () => {
  const [kind] = drives
  const { enter } = await startDrive(kind)
  const phone = await enter('Phone')
  const asked = new URL(phone.api.sync.authorize('aliYunDriver')).searchParams
  const before = phone.locator.get(KeyValueStore).get('sync_preference')
  // A redirect with a foreign `state` must neither change the stored settings nor use up the
  // pending request, which is why the correct `state` still succeeds afterwards. Repeating that
  // one fails, as the request is then finished.
  expect(await completeAuthorization(phone, asked, 'of somebody else')).toContain('失败')
  expect(phone.locator.get(KeyValueStore).get('sync_preference')).toBe(before)
  expect(await completeAuthorization(phone, asked)).toContain('成功')
  expect(await completeAuthorization(phone, asked)).toContain('失败')
})

test('refuses an authorization that would redirect to another port', async () => {
  const [kind] = drives
  const { enter } = await startDrive(kind)
  const phone = await enter('Phone')
  // Changed only now because `enter` calls `authorize` itself and would throw already.
  phone.locator.get(DriveAuthorization).port = 7399
  expect(() => phone.api.sync.authorize('aliYunDriver')).toThrow('another port')
})

test('reports why a drive refuses a photo', async () => {
  const [, kind] = drives
  const { drive, enter } = await startDrive(kind)
  const phone = await enter('Phone')
  await phone.write('a', 'sunny', 'film.mp4')
  await phone.sync()
  await phone.write('a', 'sunny', 'long film.mp4')
  // Keeps the original method before the spy replaces it. Calling `drive.reply` inside the mock
  // would call the mock again without end.
  const reply = drive.reply.bind(drive)
  vi.spyOn(drive, 'reply').mockImplementation((url, body, request) => {
    // The request body is form-encoded, so the space in "long film.mp4" arrives as a plus sign.
    // Everything else, including the snapshot, gets the normal response.
    return String(body).includes('long+film') ? { errno: 31365 } : reply(url, body, request)
  })
  const outcome = await phone.sync()
  expect(outcome).toMatchObject({ succeeded: false, message: expect.stringContaining('会员等级限制') })
  // The reason must be in the same line as the cross, because a dot doesn't match a line break.
  // The final failure message may follow any number of lines later.
  expect(phone.api.sync.log().text).toMatch(/❌ .*会员等级限制[\s\S]*同步失败/)
})
