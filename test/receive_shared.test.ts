import { rename, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect } from 'vitest'
import { createSolidColourPhoto } from './create_solid_colour_photo.ts'
import { test } from './end_to_end.ts'
import type { Person } from './person.ts'

/** Returns the web app manifest, by which the diary tells the device for example where to send shared content. */
const readManifest = ({ page }: Person) =>
  page.evaluate(async () => {
    const link = document.querySelector<HTMLLinkElement>('link[rel="manifest"]')
    return (await fetch(link?.href ?? '')).json()
  })

test('what other apps share begins a new entry, and websites cannot share anything', async ({
  diary,
  person,
}) => {
  const { page } = person
  const address = new URL(diary.address).origin
  const manifest = await readManifest(person)
  const share = async (to: string, site: string, text: string) => {
    const form = new FormData()
    form.set('text', text)
    form.set('url', 'https://example.org/lake')
    form.append('files', new Blob([(await createSolidColourPhoto()).buffer]), '../lake.jpg')
    const headers = { 'Sec-Fetch-Site': site, 'Sec-Fetch-Mode': 'navigate', Origin: 'null' }
    const post = { method: 'POST', body: form, headers, redirect: 'manual' } as const
    // The server may close the connection of a refused request before all of it was sent. That counts as status 403.
    return (await fetch(address + to, post).catch(() => undefined))?.status ?? 403
  }
  const { action } = manifest.share_target
  expect(await share(action, 'cross-site', 'From a website')).toBe(403)
  expect(await share('/share', 'none', 'From somebody else on this computer')).toBe(403)
  expect((await (await fetch(`${address}/diary.webmanifest`)).json()).share_target).toBeNull()
  expect(await share(action, 'none', 'A lake for you')).toBe(303)
  // The core ends before a page has saved the shared content.
  await diary.stop('SIGKILL')
  await diary.start()

  // The connection breaks just when the page asks the core what other apps have shared.
  let isBroken = false
  await page.routeWebSocket(/./, (line) => {
    const core = line.connectToServer()
    line.onMessage((message) => {
      const breaks = !isBroken && String(message).includes('session.shared')
      isBroken ||= breaks
      if (breaks) void line.close()
      else core.send(message)
    })
  })
  await page.goto(address)
  await person.sees('A lake for you')
  await person.sees('https://example.org/lake')
  await page.getByRole('button', { name: 'lake.jpg' }).last().waitFor()
  await person.taps('Back')
  await page.locator('article', { hasText: 'A lake for you' }).waitFor()
  expect(await page.getByText(/^From /).count()).toBe(0)
  await person.reloads()
  await page.locator('article', { hasText: 'A lake for you' }).waitFor()

  // The shortcut of the app's icon opens a new entry.
  expect((await fetch(address + manifest.icons[0].src)).headers.get('content-type')).toBe('image/png')
  await page.goto(address + manifest.shortcuts[0].url)
  await page.getByRole('textbox').last().waitFor()
  expect(new URL(page.url()).search).toBe('')
})

test('neither a link nor shared content replaces an entry that the user has begun', async ({
  diary,
  person,
}) => {
  const { page } = person
  const address = new URL(diary.address).origin
  const { share_target, shortcuts } = await readManifest(person)
  // Calls of the page that are held back, by name. They reach the core only when the test releases them.
  const heldCalls = new Map<string, (() => void)[]>()
  const messages: string[] = []
  const release = (call: string) => {
    const calls = heldCalls.get(call)
    heldCalls.delete(call)
    for (const send of calls ?? []) send()
  }
  await page.routeWebSocket(/./, (line) => {
    const core = line.connectToServer()
    line.onMessage((message) => {
      messages.push(String(message))
      const call = [...heldCalls.keys()].find((name) => String(message).includes(name))
      if (call) heldCalls.get(call)?.push(() => core.send(message))
      else core.send(message)
    })
  })
  const isHeld = (call: string) => expect.poll(() => heldCalls.get(call)?.length).toBeGreaterThan(0)

  const id = await page.locator('[data-entry]').first().getAttribute('data-entry')
  const links = { hand: shortcuts[0].url, heart: `/app?method=toDetail&diaryId=${id}` }
  for (const [by, link] of Object.entries(links)) {
    heldCalls.set('session.shared', [])
    await person.visits(address + link)
    await isHeld('session.shared')
    await person.taps('Add diary')
    await page.keyboard.type(`Begun by ${by}`)
    messages.length = 0
    release('session.shared')
    await expect
      .poll(() => messages.some((message) => message.includes('recordings.findInterrupted')))
      .toBe(true)
    await page.keyboard.type(', and ended')
    await person.taps('Save')
    await page.locator('article', { hasText: `Begun by ${by}, and ended` }).waitFor()
    await expect.poll(() => page.locator('[contenteditable=true]').count()).toBe(0)
  }
  const ownEntry = page.locator('article', { hasText: 'Begun by hand, and ended' })

  const form = new FormData()
  form.set('text', 'A lake for you')
  const headers = { 'Sec-Fetch-Site': 'none', 'Sec-Fetch-Mode': 'navigate', Origin: 'null' }
  await fetch(address + share_target.action, { method: 'POST', body: form, headers, redirect: 'manual' })
  for (const call of ['session.shared', 'queryDiaryById', 'media.describe']) heldCalls.set(call, [])
  await person.visits(address)
  await isHeld('session.shared')
  await ownEntry.getByRole('button', { name: 'More' }).click()
  await person.taps('Edit')
  await isHeld('queryDiaryById')
  for (const call of ['session.shared', 'media.describe']) {
    await isHeld(call)
    release(call)
    release('queryDiaryById')
  }
  await page.locator('[contenteditable=true]', { hasText: 'A lake for you' }).waitFor()
  await person.taps('Save')
  await page.locator('article', { hasText: 'A lake for you' }).waitFor()
  await ownEntry.waitFor()
  await expect.poll(() => page.locator('[contenteditable=true]').count()).toBe(0)
})

test('a shared text is added only once, although its photo can’t be copied at first', async ({
  diary,
  person,
}) => {
  const { page } = person
  const address = new URL(diary.address).origin
  const { share_target } = await readManifest(person)
  const form = new FormData()
  form.set('text', 'A lake for you')
  form.append('files', new Blob([(await createSolidColourPhoto()).buffer]), 'lake.jpg')
  const headers = { 'Sec-Fetch-Site': 'none', 'Sec-Fetch-Mode': 'navigate', Origin: 'null' }
  await fetch(address + share_target.action, { method: 'POST', body: form, headers, redirect: 'manual' })

  const images = join(diary.home, 'documents/image')
  await rename(images, `${images} away`)
  await writeFile(images, '')
  for (let visit = 0; visit < 2; visit++) {
    await page.goto(address)
    await person.sees('Save failed')
  }
  await rm(images)
  await rename(`${images} away`, images)
  await page.goto(address)
  const stored = () =>
    diary.rows(`SELECT image_count AS photos FROM vomo_diary_piece WHERE event LIKE '%A lake for you%'`)
  await expect.poll(stored).toEqual([{ photos: 1 }])
})
