import { createServer, type Server } from 'node:net'
import { networkInterfaces } from 'node:os'
import { expect } from 'vitest'
import { test } from './journey.ts'
import { Person } from './person.ts'
import type { RunningDiary } from './running_diary.ts'

const oldAddress = ({ port }: RunningDiary) => `http://127.0.0.1:${port}/`

test('a bookmark of the old address redirects to the new one and brings the unsaved entry along', async ({
  diary,
  browser,
}) => {
  const person = new Person(await browser.newPage())
  const { page } = person
  // Simulates a page at the old address: its storage contains the key, and an entry that wasn't saved because the core had
  // stopped.
  await page.route(`${oldAddress(diary)}old`, (route) =>
    route.fulfill({ body: '<p>Old', contentType: 'text/html' }),
  )
  await page.goto(`${oldAddress(diary)}old`)
  const second = new Person(await browser.newPage())
  await second.opens(diary)
  await second.taps('Add diary')
  await diary.stop('SIGKILL')
  await second.page.keyboard.type('The ferry left without us')
  const kept = await second.page.evaluate(async () => {
    const names = () => Object.keys(localStorage).filter((name) => name.startsWith('kept '))
    while (!names().some((name) => localStorage.getItem(name)?.includes('without us')))
      await new Promise((resolve) => setTimeout(resolve, 50))
    const kept = { ...localStorage }
    for (const name of names()) localStorage.removeItem(name)
    return kept
  })
  await second.page.close()
  await page.evaluate((kept) => Object.assign(localStorage, kept), kept)
  await diary.start()

  await page.goto(oldAddress(diary))
  await page.locator('article', { hasText: 'The ferry left without us' }).waitFor()
  expect(page.url()).toBe(`http://localhost:${diary.port}/`)
  await expect.poll(() => page.evaluate(() => Object.keys(localStorage).join())).not.toContain('kept ')

  // The second time there is nothing left to move.
  await page.goto(oldAddress(diary))
  await page.locator('article', { hasText: 'The ferry left without us' }).waitFor()
  expect(await page.locator('article', { hasText: 'The ferry left without us' }).count()).toBe(1)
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
