/*
 * Runs `request`, `readText` and `saveBody` against real HTTP servers on the local machine. One
 * server drops reused connections, the other never stops sending, so the tests cover the repeated
 * request and the limits on memory, file size and disk space.
 */
import { stat, statfs } from 'node:fs/promises'
import { createServer, type RequestListener } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { expect, onTestFinished, test } from 'vitest'
import { mountSmallDisk } from '#core/files/test_disk.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { readText, request, saveBody } from './request.ts'

/**
 * Port 0 lets the system pick a free port, which is read back for the address once the server
 * listens.
 */
async function startServer(answer: RequestListener): Promise<string> {
  const server = createServer(answer)
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve))
  onTestFinished(() => void server.close())
  return `http://127.0.0.1:${(server.address() as AddressInfo).port}/`
}

test('repeats a request if the server has closed the connection', async () => {
  const known = new WeakSet<object>()
  const address = await startServer(({ socket }, response) => {
    // A socket is answered once. When the client reuses it, it is destroyed without a response,
    // and only a second attempt over a new connection can succeed.
    if (known.has(socket)) socket.destroy()
    else response.end('here')
    known.add(socket)
  })
  for (let time = 0; time < 3; time++) {
    const response = await request(address, { signal: new AbortController().signal })
    expect(await response.text()).toBe('here')
  }
})

const startEndlessServer = () =>
  startServer((_, response) => {
    const talk = () => {
      // `write` returns false when the buffer is full, so sending goes on at `drain`. Once the
      // client has left, `destroyed` ends it.
      while (!response.destroyed && response.write('x'.repeat(1_000_000)));
      if (!response.destroyed) response.once('drain', talk)
    }
    talk()
  })

test('limits the length of a response in memory and on the disk', async () => {
  const address = await startEndlessServer()
  const signal = AbortSignal.timeout(60_000)
  // Each character is one byte in UTF-8, so the text length equals the byte limit of `readText`.
  expect((await readText(await request(address, { signal }))).length).toBe(50_000_000)
  const file = join(await testFolder(), 'photo')
  await expect(saveBody(await request(address, { signal }), file, 5)).rejects.toThrow('longer than')
  // The download may fail before its file is created. Then the size counts as 0.
  const { size } = await stat(file).catch(() => ({ size: 0 }))
  // The chunk that exceeds 5 bytes is refused before it is passed on to the file.
  expect(size).toBe(0)
})

test('stops an endless download before the disk is full', async ({ skip }) => {
  const folder = await testFolder()
  mountSmallDisk(folder, '300m', skip)
  const response = await request(await startEndlessServer(), { signal: AbortSignal.timeout(60_000) })
  // A size of -1 turns the length check off, which leaves the free space check to end the
  // download.
  await expect(saveBody(response, join(folder, 'photo'), -1)).rejects.toMatchObject({
    reason: 'errorNoSpace',
  })
  const { bavail, bsize } = await statfs(folder)
  expect(bavail * bsize).toBeGreaterThan(1_000_000)
})
