import { expect } from 'vitest'
import { test } from './journey.ts'
import { photo } from './photo.ts'

test('what other programs share begins a new entry, and a website can share nothing', async ({
  diary,
  person,
}) => {
  const { page } = person
  const address = `http://127.0.0.1:${diary.port}`
  const share = async (site: string, text: string) => {
    const form = new FormData()
    form.set('text', text)
    form.set('url', 'https://example.org/lake')
    form.append('files', new Blob([(await photo()).buffer]), '../lake.jpg')
    const headers = { 'Sec-Fetch-Site': site, 'Sec-Fetch-Mode': 'navigate', Origin: 'null' }
    return fetch(`${address}/share`, { method: 'POST', body: form, headers, redirect: 'manual' })
  }
  // It may close the line before it has heard all.
  const refused = await share('cross-site', 'From a website').catch(() => undefined)
  expect(refused?.status ?? 403).toBe(403)
  expect((await share('none', 'A lake for you')).headers.get('location')).toBe('/')

  await page.goto(address)
  await person.sees('A lake for you')
  await person.sees('https://example.org/lake')
  await page.getByRole('button', { name: 'lake.jpg' }).last().waitFor()
  await person.taps('Back')
  await page.locator('article', { hasText: 'A lake for you' }).waitFor()
  expect(await page.getByText('From a website').count()).toBe(0)
  await person.reloads()
  await page.locator('article', { hasText: 'A lake for you' }).waitFor()

  // The quick way from the diary's own sign.
  const manifest = await page.evaluate(async () => {
    const link = document.querySelector<HTMLLinkElement>('link[rel="manifest"]')
    return (await fetch(link?.href ?? '')).json()
  })
  expect((await fetch(address + manifest.icons[0].src)).headers.get('content-type')).toBe('image/png')
  await page.goto(address + manifest.shortcuts[0].url)
  await page.getByRole('textbox').last().waitFor()
  expect(new URL(page.url()).search).toBe('')
})
