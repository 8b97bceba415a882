import { createHmac } from 'node:crypto'
import { request } from 'node:http'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { WebSocket } from 'ws'
import { authenticate } from '#app/bridge/access_key.ts'
import { createBrowserInvitation } from '#common/calls/page_access_key.ts'
import { noAccessCode } from '#common/calls/web_socket_close_codes.ts'
import { SecretStore } from '#core/settings/secret_store.ts'
import { connectToCore } from './connect_to_core.ts'
import { RunningDiary } from './running_diary.ts'

let diary: RunningDiary
beforeAll(async () => {
  diary = await RunningDiary.start()
})
afterAll(() => diary.remove())

const host = () => new URL(diary.address).host

/**
 * Sends an HTTP request to the diary, as any program on this computer can. `fetch` doesn't allow false Host and Origin headers.
 */
function sendRequest(path: string, headers: Record<string, string> = {}) {
  return new Promise<{ status: number; headers: Record<string, unknown>; body: string }>(
    (resolve, reject) => {
      const call = request({ host: '127.0.0.1', port: diary.port, path, headers }, (response) => {
        let body = ''
        response.on('data', (data) => {
          body += data
        })
        response.on('end', () =>
          resolve({ status: response.statusCode ?? 0, headers: response.headers, body }),
        )
      })
      call.on('error', reject)
      call.end()
    },
  )
}

/** Opens a WebSocket to the diary and returns the first message: the core's challenge, or its refusal. */
function openWebSocket(headers: Record<string, string>, path = '/'): Promise<string> {
  return new Promise((resolve) => {
    const socket = new WebSocket(`ws://${host()}${path}`, { headers })
    socket.on('message', (question) => {
      socket.close()
      resolve(question.toString())
    })
    socket.on('error', (error) => resolve(error.message))
  })
}

test('the empty page is public, but media and uploads need the token', async () => {
  expect((await sendRequest('/')).body).toContain('id="diary"')
  const { token } = await connectToCore(diary)
  const key = new URL(diary.address).searchParams.get('key')
  for (const path of ['/media?path=image/a.jpg', '/upload?name=a']) {
    for (const wrong of ['', '&token=', '&token=wrong', `&token=${key}`, `&key=${key}`]) {
      expect((await sendRequest(path + wrong)).status).toBe(401)
    }
    expect((await sendRequest(`${path}&token=${token}`)).status).toBe(404)
  }
})

test.each([
  ['a foreign origin', () => ({ origin: 'http://evil.example' })],
  ['a page on another port of this computer', () => ({ origin: 'http://127.0.0.1:1' })],
  ['a foreign host name that resolves to this computer', () => ({ host: 'evil.example' })],
  [
    'an image request from another site',
    () => ({ 'sec-fetch-site': 'cross-site', 'sec-fetch-mode': 'no-cors' }),
  ],
  [
    'an image request from another local page',
    () => ({ 'sec-fetch-site': 'same-site', 'sec-fetch-mode': 'no-cors' }),
  ],
])('%s is refused even with the right token', async (_, headers) => {
  const { token } = await connectToCore(diary)
  expect((await sendRequest(`/media?token=${token}&path=a`, headers())).status).toBe(403)
})

test('the WebSocket accepts only the diary’s own page', async () => {
  const origin = `http://${host()}`
  expect(await openWebSocket({ origin })).toMatch(/^[\w-]{32}$/)
  expect(await openWebSocket({})).toContain('403')
  expect(await openWebSocket({ origin: 'http://evil.example' })).toContain('403')
  // The core refuses a page that is still open from another diary, which used this port before.
  expect(await openWebSocket({ origin }, '/?diary=%2Fhome%2Fann%2Fwork')).toContain('403')
})

test('a request with an invalid URL is answered', async () => {
  expect((await sendRequest('//')).status).toBe(200)
  expect(await openWebSocket({ origin: `http://${host()}` }, '//')).toMatch(/^[\w-]{32}$/)
})

test.each([
  ['the key of another diary', 'wrong', host],
  ['a proof that was made for another port', '', () => '127.0.0.1:1'],
])('the WebSocket refuses %s', async (_, key, host) => {
  const { origin, searchParams } = new URL(diary.address)
  const socket = new WebSocket(origin.replace('http', 'ws'), { headers: { origin } })
  const closed = new Promise((resolve) => socket.on('close', resolve))
  void authenticate(socket as never, host(), key || String(searchParams.get('key')))
  expect(await closed).toBe(noAccessCode)
})

test('an invitation lets a browser in only once, and only within a minute', async () => {
  const key = new URL(diary.address).searchParams.get('key') ?? ''
  const authenticatesWith = async (invitation: string, mark = '') => {
    const socket = new WebSocket(`ws://${host()}/`, { headers: { origin: `http://${host()}` } })
    const send = socket.send.bind(socket)
    socket.send = (message: string) => send(message.replace('"invited":"', `$&${mark}`))
    const closed = new Promise<number>((resolve) => socket.on('close', resolve))
    const welcome = await Promise.race([authenticate(socket as never, host(), invitation), closed])
    socket.close()
    return typeof welcome === 'number' ? welcome : welcome.key
  }
  const invitation = createBrowserInvitation(key, Date.now())
  expect(await authenticatesWith(invitation)).toBe(key)
  expect(await authenticatesWith(invitation)).toBe(noAccessCode)
  expect(await authenticatesWith(invitation, '+')).toBe(noAccessCode)
  expect(await authenticatesWith(createBrowserInvitation(key, Date.now() - 61_000))).toBe(noAccessCode)
  expect(await authenticatesWith(createBrowserInvitation('wrong', Date.now()))).toBe(noAccessCode)
})

test('the key stays the same after a restart', async () => {
  const before = diary.address
  await diary.stop('SIGKILL')
  await diary.start()
  expect(diary.address).toBe(before)
})

test('a diary has another key on another port, so the key of a port that was left is useless', async () => {
  const keyOf = ({ address }: RunningDiary) => new URL(address).searchParams.get('key')
  await diary.stop()
  const elsewhere = await RunningDiary.start({ home: diary.home })
  expect(elsewhere.port).not.toBe(diary.port)
  expect(keyOf(elsewhere)).not.toBe(keyOf(diary))
  await elsewhere.stop()
  await diary.start()
})

test('the key of an earlier app version is replaced on the usual port, and opens the diary on no other', async () => {
  const earlierKey = 'key that an earlier app version has stored'
  await diary.stop()
  const secrets = await SecretStore.open(join(diary.home, 'support/secrets.json'))
  await secrets.put('diary_key', earlierKey)
  secrets.end()
  await diary.start()
  const authenticatesAt = async ({ address }: RunningDiary, key: string) => {
    const { host, origin, searchParams } = new URL(address)
    const socket = new WebSocket(`ws://${host}/`, { headers: { origin } })
    const closed = new Promise<number>((resolve) => socket.on('close', resolve))
    const welcome = await Promise.race([authenticate(socket as never, host, key), closed])
    socket.close()
    return typeof welcome === 'number' ? welcome : welcome.key === searchParams.get('key')
  }
  expect(await authenticatesAt(diary, earlierKey)).toBe(true)
  await diary.stop()
  const elsewhere = await RunningDiary.start({ home: diary.home })
  // On another port, the core must refuse the key of earlier app versions. A program on the usual port could have read that
  // key, and could calculate other keys from it.
  const derivedKey = createHmac('sha256', earlierKey).update(String(elsewhere.port)).digest('base64url')
  for (const key of [earlierKey, derivedKey]) expect(await authenticatesAt(elsewhere, key)).toBe(noAccessCode)
  await elsewhere.stop()
  await diary.start()
})
