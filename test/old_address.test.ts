import { createServer, type Server } from 'node:net'
import { networkInterfaces } from 'node:os'
import { expect } from 'vitest'
import { test } from './end_to_end.ts'
import { Person } from './person.ts'
import type { RunningDiary } from './running_diary.ts'

const oldAddress = ({ port }: RunningDiary) => `http://127.0.0.1:${port}/`

test('a bookmark of the IP address opens the diary at localhost', async ({ diary, browser }) => {
  const { page } = new Person(await browser.newPage())
  // Simulates an old bookmark: the browser knows the diary at its IP address, and has stored the key for that address.
  await page.route(`${oldAddress(diary)}old`, (route) =>
    route.fulfill({ body: '<p>Old', contentType: 'text/html' }),
  )
  await page.goto(`${oldAddress(diary)}old`)
  const second = new Person(await browser.newPage())
  await second.opens(diary)
  await second.page.getByRole('button', { name: 'Add diary' }).waitFor()
  const storage = await second.page.evaluate(() => ({ ...localStorage }))
  await second.page.close()
  await page.evaluate((storage) => Object.assign(localStorage, storage), storage)

  await page.goto(oldAddress(diary))
  await page.getByRole('button', { name: 'Add diary' }).waitFor()
  expect(page.url()).toBe(`http://localhost:${diary.port}/`)
})

const hasNewerAddress = Object.values(networkInterfaces()).some((all) =>
  all?.some(({ address }) => address === '::1'),
)

const listen = (server: Server, port: number, host: string) =>
  new Promise((resolve) => {
    server.once('error', (error: NodeJS.ErrnoException) => resolve(error.code))
    server.listen(port, host, () => resolve('listens'))
  })

test.runIf(hasNewerAddress)(
  'no other program can listen on the diary’s port at the second loopback address',
  async ({ diary }) => {
    const { port } = diary
    expect(await listen(createServer(), port, '::1')).toBe('EADDRINUSE')
    expect((await fetch(`http://[::1]:${port}/`)).status).toBe(403)
    await diary.stop()
    const stranger = createServer()
    expect(await listen(stranger, port, '::1')).toBe('listens')
    await expect(diary.start()).rejects.toThrow(`Port ${port} is in use`)
    stranger.close()
  },
)
