import { mkdir, readdir, readFile, rm } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { Response } from 'undici'
import { expect, onTestFinished, test, vi } from 'vitest'
import { S } from '#common/texts/s.ts'
import { setClockOffset } from '#common/time/clock.ts'
import type { Instant } from '#common/time/instant.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { request } from '#core/sync/http/request.ts'
import { testDevice } from '#core/sync/test_device.ts'
import { readListing } from './read_listing.ts'
import { account, startWebDav } from './test_web_dav_server.ts'

vi.mock('#core/sync/http/request.ts', { spy: true })

const success = { succeeded: true }

test.each(['Basic', 'Digest'] as const)(
  'syncs two devices through a WebDAV server with %s authentication',
  async (kind) => {
    const folder = await testFolder()
    await mkdir(join(folder, 'Ann 的 dav'))
    const port = await startWebDav(folder, kind)
    const options = {
      preference: { webDAVSync: true },
      webDav: { ...account, url: `http://127.0.0.1:${port}/Ann 的 dav/` },
    }
    const phone = await testDevice('Phone', options)
    const tablet = await testDevice('Tablet', options)
    expect(await phone.api.sync.checkConfig('webDav')).toEqual({ succeeded: true, message: '配置正常' })
    await phone.write('a', 'sunny', 'sea 海 100%20 &.jpg')
    expect(await phone.sync()).toMatchObject(success)
    await tablet.write('b', 'rain', 'tea.jpg')
    expect(await tablet.sync()).toMatchObject(success)
    expect(await phone.sync()).toMatchObject(success)
    for (const { moods, image } of [phone, tablet]) {
      expect(moods()).toEqual(['a sunny', 'b rain'])
      expect(await readFile(image('sea 海 100%20 &.jpg'), 'utf8')).toBe('sea 海 100%20 &.jpg')
    }
    const wrong = await testDevice('Wrong', { ...options, webDav: { ...options.webDav, password: 'hush' } })
    const refusal = { succeeded: false, reconfigure: true, message: expect.stringContaining('密码有误') }
    expect(await wrong.sync()).toMatchObject(refusal)
    for (const device of [phone, wrong]) expect(await device.readLogs()).not.toMatch(/secret|hush|bm9yYT/)
    const stored = await readdir(join(folder, 'Ann 的 dav/VomoDiary/Data/Image'))
    expect(stored.toSorted()).toEqual(['sea 海 100%20 &.jpg', 'tea.jpg'])
  },
)

test('merges changes made after a clock was set back, even if the server stores times in seconds', async () => {
  onTestFinished(() => setClockOffset(0))
  const port = await startWebDav(await testFolder())
  const options = {
    preference: { webDAVSync: true },
    webDav: { ...account, url: `http://127.0.0.1:${port}/` },
  }
  const [phone, tablet] = [await testDevice('Phone', options), await testDevice('Tablet', options)]
  for (const [index, mood] of ['sunny', 'rain', 'snow'].entries()) {
    setClockOffset(-index * 3_600_000)
    await tablet.write('a', mood)
    await tablet.sync()
  }
  await phone.sync()
  expect(phone.moods()).toEqual(['a snow'])
})

test('refuses an incomplete listing', async () => {
  async function* half() {
    yield Buffer.from(
      '<D:multistatus xmlns:D="DAV:"><D:response><D:href>/sea.jpg</D:href></D:response><D:resp',
    )
  }
  await expect(readListing(half())).rejects.toThrow('incomplete')
})

test.each([
  [
    'has moved',
    (port: number) => ({ status: 308, headers: { location: `http://127.0.0.1:${port}/` } }),
    null,
  ],
  ['does not support WebDAV', () => ({ status: 200, headers: {} }), 'WebDAV配置无效'],
  [
    'redirects to another host',
    () => ({ status: 308, headers: { location: 'http://evil.test/' } }),
    'WebDAV配置无效',
  ],
  ['is full', () => ({ status: 507, headers: {} }), 'WebDAV空间不足'],
  ['is busy', () => ({ status: 503, headers: {} }), 'WebDAV请求过于频繁'],
  ['lacks the parent folder', () => ({ status: 409, headers: {} }), '文件夹不存在'],
  [
    'sends an endless listing',
    () => ({ status: 207, headers: { link: '<?page=2>; rel="next"' } }),
    '同步失败，请稍后重试',
  ],
])('handles a server that %s', async (_, answer, complaint) => {
  const { status, headers } = answer(await startWebDav(await testFolder()))
  const server = createServer((_, response) => {
    response.writeHead(status, headers).end('<multistatus><response><href>/a</href></response></multistatus>')
  })
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => void server.close())
  const { port } = server.address() as AddressInfo
  const webDav = { ...account, url: `http://127.0.0.1:${port}/` }
  const phone = await testDevice('Phone', { preference: { webDAVSync: true }, webDav })
  await phone.write('a', 'sunny', 'sea.jpg')
  const expected = complaint === null ? success : { message: expect.stringContaining(complaint) }
  expect(await phone.sync()).toMatchObject({ succeeded: complaint === null, ...expected })
})

test('never sends the password when a server redirects from https to http', async () => {
  const asked = vi.mocked(request).mockReset()
  asked.mockImplementation(async (url) => {
    const answer = new Response(null, { headers: { 'www-authenticate': 'Basic realm="home"' } })
    return Object.defineProperty(answer, 'url', { value: String(url).replace('https:', 'http:') })
  })
  onTestFinished(() => void asked.mockReset())
  const webDav = { ...account, url: 'https://dav.example/' }
  const phone = await testDevice('Phone', { preference: { webDAVSync: true }, webDav })
  const refusal = { succeeded: false, message: expect.stringContaining('https') }
  expect(await phone.api.sync.checkConfig('webDav')).toMatchObject(refusal)
  expect(asked).toHaveBeenCalledTimes(1)
})

test.each([
  ['http://127.0.0.1:6000/', '端口'],
  ['127.0.0.1:8080', 'https://'],
  ['nas.local:8080', 'https://'],
])('says what is wrong with the address %s', async (url, hint) => {
  const webDav = { ...account, url }
  const phone = await testDevice('Phone', { preference: { webDAVSync: true }, webDav })
  expect((await phone.api.sync.checkConfig('webDav')).message).toContain(hint)
})

test('names an untrusted certificate as the reason of a failure', async () => {
  const cause = Object.assign(new Error('self-signed certificate'), { code: 'DEPTH_ZERO_SELF_SIGNED_CERT' })
  vi.mocked(request).mockRejectedValueOnce(new TypeError('fetch failed', { cause }))
  const webDav = { ...account, url: 'https://dav.example/' }
  const phone = await testDevice('Phone', { preference: { webDAVSync: true }, webDav })
  expect((await phone.api.sync.checkConfig('webDav')).message).toContain('证书')
})

test('creates its folders on the server again after the user has deleted them', async () => {
  const folder = await testFolder()
  const webDav = { ...account, url: `http://127.0.0.1:${await startWebDav(folder)}/` }
  const phone = await testDevice('Phone', { preference: { webDAVSync: true }, webDav })
  await phone.write('a', 'sunny', 'sea.jpg')
  expect(await phone.sync()).toMatchObject(success)
  await rm(join(folder, 'VomoDiary'), { recursive: true })
  await phone.sync()
  expect(await phone.sync()).toMatchObject(success)
  expect(await readdir(join(folder, 'VomoDiary/Data/Image'))).toEqual(['sea.jpg'])
})

test.each([
  ['does not respond', new DOMException('', 'TimeoutError'), 0, S.dataReceiveTimeoutRetry],
  [
    'has worked before',
    Object.assign(new Error(), { code: 'ECONNREFUSED' }),
    1,
    S.webDavServerConnectionFailed,
  ],
  [
    'is cut off because the phone changes networks',
    Object.assign(new Error(), { code: 'ECONNABORTED' }),
    1,
    S.webDavServerConnectionFailed,
  ],
])('does not blame the settings if a server %s', async (_, error, webDAVSyncTime, message) => {
  vi.mocked(request).mockRejectedValueOnce(error)
  const preference = { webDAVSync: true, webDAVSyncTime: webDAVSyncTime as Instant }
  const phone = await testDevice('Phone', { preference, webDav: { ...account, url: 'https://dav.example/' } })
  expect(await phone.sync()).toMatchObject({ succeeded: false, message, reconfigure: false })
})

test('ends a sync at once if the server has stopped responding', async () => {
  const webDav = { ...account, url: `http://127.0.0.1:${await startWebDav(await testFolder())}/` }
  const phone = await testDevice('Phone', { preference: { webDAVSync: true }, webDav })
  expect(await phone.sync()).toMatchObject(success)
  await phone.write('a', 'sunny', 'sea.jpg')
  const error = Object.assign(new Error(), { code: 'UND_ERR_HEADERS_TIMEOUT' })
  const sent = vi.mocked(request).mockClear().mockRejectedValue(error)
  onTestFinished(() => void sent.mockReset())
  expect(await phone.sync()).toMatchObject({ succeeded: false, message: S.dataReceiveTimeoutRetry })
  expect(sent).toHaveBeenCalledTimes(1)
})

test.each([
  ['the size limit of a server that refuses a photo', 'PUT', 413, '大小限制'],
  ['a password that was changed on the server', 'PROPFIND', 401, '密码有误'],
])('names %s', async (_, method, status, reason) => {
  const { request: send } = await vi.importActual<{ request: typeof request }>('#core/sync/http/request.ts')
  const webDav = { ...account, url: `http://127.0.0.1:${await startWebDav(await testFolder())}/` }
  const phone = await testDevice('Phone', { preference: { webDAVSync: true }, webDav })
  expect(await phone.sync()).toMatchObject(success)
  vi.mocked(request).mockImplementation(async (url, details) => {
    const isRefused = details.method === method && !details.file?.endsWith('.zip')
    return isRefused ? new Response(null, { status }) : send(url, details)
  })
  onTestFinished(() => void vi.mocked(request).mockReset())
  await phone.write('a', 'sunny', 'sea.jpg')
  expect(await phone.sync()).toMatchObject({ succeeded: false, message: expect.stringContaining(reason) })
})
