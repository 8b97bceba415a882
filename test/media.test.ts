import { mkdir, symlink, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { connectToCore } from './connect_to_core.ts'
import { RunningDiary } from './running_diary.ts'

let diary: RunningDiary
let token = ''

beforeAll(async () => {
  diary = await RunningDiary.start()
  const images = join(diary.home, 'documents', 'image')
  await mkdir(images, { recursive: true })
  await writeFile(join(images, 'a b#1.jpg'), '0123456789')
  await writeFile(join(images, '../db.sqlite'), 'all that was ever written')
  await symlink('/etc', join(images, 'out'))
  token = (await connectToCore(diary)).token
})
afterAll(() => diary.remove())

const get = (path: string, headers = {}) =>
  fetch(new URL(`/media?token=${token}&path=${path}`, diary.address), { headers })

test('media are served as a whole and in ranges', async () => {
  expect(await (await get(encodeURIComponent('image/a b#1.jpg'))).text()).toBe('0123456789')
  const part = await get(encodeURIComponent('a b#1.jpg'), { range: 'bytes=2-4' })
  expect([part.status, await part.text()]).toEqual([206, '234'])
  // For a media player, HTTP status 416 means the end of the file, but 404 means an error.
  expect((await get('a%20b%231.jpg', { range: 'bytes=10-' })).status).toBe(416)
})

test.each([
  '../support/secrets.json',
  'image/../../support/secrets.json',
  '..%2F..%2Fsupport%2Fsecrets.json',
  '%252e%252e%252fsupport%252fsecrets.json',
  '..%5C..%5Csupport%5Csecrets.json',
  '/etc/passwd',
  'image/out/passwd',
  'image/a%00.jpg',
  'image',
  '',
  'image/../db.sqlite',
])('the path %s is not found', async (path) => {
  expect((await get(path)).status).toBe(404)
})

test('a picked file is uploaded completely, under its base name', async () => {
  const send = (name: string, body: string) =>
    fetch(new URL(`/upload?token=${token}&name=${encodeURIComponent(name)}`, diary.address), {
      method: 'POST',
      body,
    })
  const { path } = (await (await send('../../é one.txt', 'hello')).json()) as { path: string }
  expect(path.startsWith(join(diary.home, 'tmp', 'picked'))).toBe(true)
  expect(path.endsWith('/é one.txt')).toBe(true)
  expect(await (await get(encodeURIComponent(path))).text()).toBe('hello')
})
