import { copyFile, mkdir, writeFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { join } from 'node:path'
import { expect } from 'vitest'
import { WebSocketServer } from 'ws'
import { connectToCore } from './connect_to_core.ts'
import { test } from './end_to_end.ts'

/**
 * Starts another program's server on this computer, perhaps that of another user. It records everything that a browser sends.
 */
async function startOtherServer(port: number) {
  const heard: string[] = []
  const server = createServer((request, response) => {
    heard.push(`${request.url} ${JSON.stringify(request.headers)}`)
    response.setHeader('Content-Type', 'text/html').end('<p>Nothing to see here')
  })
  const lines = new WebSocketServer({ server })
  lines.on('connection', (socket, request) => {
    heard.push(`${request.url} ${JSON.stringify(request.headers)}`)
    socket.on('message', (data) => heard.push(String(data)))
    socket.send('Who is there?')
  })
  await new Promise<void>((resolve) => server.listen(port, '127.0.0.1', resolve))
  return {
    heard,
    port: (server.address() as AddressInfo).port,
    close() {
      for (const line of lines.clients) line.terminate()
      server.closeAllConnections()
      return new Promise((resolve) => server.close(resolve))
    },
  }
}

test('a program on another port, or on the diary’s own port while it is stopped, never learns the key', async ({
  diary,
  browser,
  person,
}) => {
  const key = new URL(diary.address).searchParams.get('key') ?? ''
  await mkdir(join(diary.home, 'documents/image'), { recursive: true })
  await copyFile('docs/home.png', join(diary.home, 'documents/image/a.png'))
  const { token } = await connectToCore(diary)
  await person.opens(diary)
  const showsPicture = (address: string) =>
    person.page.evaluate(
      (src) =>
        new Promise((resolve) => {
          const picture = new Image()
          picture.onload = () => resolve(true)
          picture.onerror = () => resolve(false)
          picture.src = src
          document.body.append(picture)
        }),
      address,
    )

  // The diary's page loads no pictures from other servers, because an SVG could block it. The core downloads them instead.
  const elsewhere = await startOtherServer(0)
  const { port } = elsewhere
  const picture = `http://127.0.0.1:${port}/a.png`
  expect(await showsPicture(picture)).toBe(false)
  expect(elsewhere.heard).toEqual([])
  await showsPicture(`/media?token=${token}&kept=${encodeURIComponent(picture)}`)
  expect(elsewhere.heard).toEqual([expect.stringMatching('^/a.png')])

  // A page of the other server tries to read from the diary.
  const page = await browser.newPage()
  await page.goto(`http://127.0.0.1:${port}/`)
  const taken = await page.evaluate(async (origin) => {
    const answers = [`/media?path=a.png`, '/?key='].map((path) =>
      fetch(origin + path).then(() => 'read', String),
    )
    const line = new Promise((resolve) => {
      const socket = new WebSocket(origin.replace('http', 'ws'))
      socket.onmessage = () => resolve('heard')
      socket.onclose = () => resolve('closed')
    })
    return Promise.all([...answers, line])
  }, new URL(diary.address).origin)
  expect(taken).toEqual(['TypeError: Failed to fetch', 'TypeError: Failed to fetch', 'closed'])

  // The diary stops while its page is open, and another program takes its port.
  await diary.stop()
  const onSamePort = await startOtherServer(diary.port)
  await expect.poll(() => onSamePort.heard.join()).toContain('proof')
  const shown = `/media?token=${token}&path=a.png`
  await showsPicture(shown)
  await onSamePort.close()
  await elsewhere.close()

  const heard = [...elsewhere.heard, ...onSamePort.heard].join('\n')
  expect(heard).toContain(token)
  expect(heard).not.toContain(key)
  expect(heard).not.toMatch(/cookie/i)
  await diary.start()
  expect((await fetch(new URL(shown, diary.address))).status).toBe(401)

  // After the restart of the diary, its page reconnects by itself, and the photo addresses that it already has work again.
  expect(diary.address).toContain(key)
  await expect.poll(() => showsPicture(shown)).toBe(true)
})

test('scripts among the media files cannot run as part of the diary', async ({ diary, person }) => {
  const images = join(diary.home, 'documents/image')
  await mkdir(images, { recursive: true })
  await writeFile(join(images, 'evil.js'), 'postMessage("here", "*")')
  await writeFile(join(images, 'evil.html'), '<p>Rain')
  const { token } = await connectToCore(diary)
  await person.opens(diary)
  const ends = await person.page.evaluate(async (address) => {
    const script = Object.assign(document.createElement('script'), { src: address })
    document.body.append(script)
    const endOf = (runner: HTMLScriptElement | Worker) =>
      new Promise((resolve) => {
        runner.addEventListener('load', () => resolve('ran'))
        runner.addEventListener('message', () => resolve('ran'))
        runner.addEventListener('error', () => resolve('refused'))
      })
    return Promise.all([endOf(script), endOf(new Worker(address))])
  }, `/media?token=${token}&path=evil.js`)
  expect(ends).toEqual(['refused', 'refused'])
  await person.page.goto(new URL(`/media?token=${token}&path=evil.html`, diary.address).href)
  await person.sees('Rain')
  // A media file that is opened directly has an origin of its own, so it has no access to the browser storage of the diary.
  expect(await person.page.evaluate(() => origin)).toBe('null')
})
