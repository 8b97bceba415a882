import { request } from 'node:http'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { WebSocket } from 'ws'
import { RunningDiary } from './running_diary.ts'

let diary: RunningDiary
let own: Record<string, string>

beforeAll(async () => {
  diary = await RunningDiary.start()
  const answer = await ask(`/?key=${key()}`)
  own = { cookie: String(answer.headers['set-cookie']).split(';')[0] ?? '' }
})
afterAll(() => diary.remove())

const key = () => new URL(diary.address).searchParams.get('key') ?? ''
const host = () => `127.0.0.1:${diary.port}`

/** A request as a program can send it: fetch would not let us lie about Host and Origin. */
function ask(path: string, headers: Record<string, string> = {}, method = 'GET') {
  return new Promise<{ status: number; headers: Record<string, unknown>; body: string }>(
    (resolve, reject) => {
      const call = request({ host: '127.0.0.1', port: diary.port, path, headers, method }, (response) => {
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

function knock(headers: Record<string, string>, path = '/'): Promise<string> {
  return new Promise((resolve) => {
    const socket = new WebSocket(`ws://${host()}${path}`, { headers })
    socket.on('open', () => {
      socket.close()
      resolve('open')
    })
    socket.on('error', (error) => resolve(error.message))
  })
}

test('the page opens with the key once, and from then on with the cookie', async () => {
  expect((await ask('/', own)).body).toContain('id="diary"')
  expect((await ask(`/?key=${key()}`)).headers['set-cookie']).toMatchObject([
    expect.stringMatching(/HttpOnly; SameSite=Strict/),
  ])
})

test('whoever comes without the key learns where it stands, and nothing else', async () => {
  for (const path of ['/', '/?key=wrong', '/?key=']) {
    const answer = await ask(path)
    expect(answer.status).toBe(401)
    expect(answer.body).toContain('<code>ready</code>')
    expect(answer.body).not.toContain('id="diary"')
  }
  for (const path of [
    '/media?path=image/a.jpg',
    '/assets/index.js',
    '/upload?name=a',
    `/media?key=${key()}`,
  ]) {
    expect(await ask(path)).toMatchObject({ status: 401, body: '' })
  }
})

test.each([
  ['a foreign origin', () => ({ origin: 'http://evil.example' })],
  ['another program on this machine', () => ({ origin: 'http://127.0.0.1:1' })],
  ['a name that was pointed at this machine', () => ({ host: 'evil.example' })],
  ['a picture in another site', () => ({ 'sec-fetch-site': 'cross-site', 'sec-fetch-mode': 'no-cors' })],
  ['a picture in another local page', () => ({ 'sec-fetch-site': 'same-site', 'sec-fetch-mode': 'no-cors' })],
])('%s is refused even with the cookie', async (_, headers) => {
  expect((await ask('/', { ...own, ...headers() })).status).toBe(403)
})

test('the line opens for the diary’s own page only', async () => {
  const origin = `http://${host()}`
  expect(await knock({ ...own, origin })).toBe('open')
  expect(await knock({ origin })).toContain('403')
  expect(await knock({ ...own })).toContain('403')
  expect(await knock({ ...own, origin: 'http://evil.example' })).toContain('403')
  // A page that was left open, of a diary that had this port before.
  expect(await knock({ ...own, origin }, '/?diary=%2Fhome%2Fann%2Fwork')).toContain('403')
})

test('the key lasts across restarts', async () => {
  const before = diary.address
  await diary.stop('SIGKILL')
  await diary.start()
  expect(diary.address).toBe(before)
  expect((await ask('/', own)).status).toBe(200)
})
