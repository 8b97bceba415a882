import { expect } from 'vitest'
import { test } from './end_to_end.ts'

const inMotion = test.extend({ motion: 'no-preference' })

inMotion('a deleted card dissolves into dust, and the cards below move up', async ({ person }) => {
  const { page } = person
  const cards = page.locator('[data-entry]')
  await cards.nth(1).waitFor()
  await person.waitsForRest()
  const ids = () => cards.evaluateAll((all) => all.map((card) => card.getAttribute('data-entry')))
  const [first, ...others] = await ids()
  const place = await cards.first().boundingBox()

  await cards.first().getByRole('button', { name: /^More/ }).click()
  const dust = page.locator('[data-long-list] canvas')
  const hasFlown = dust.waitFor({ state: 'attached' })
  await person.taps('Delete')
  await hasFlown
  await dust.waitFor({ state: 'detached' })
  expect(await ids()).toEqual(others)
  expect(first).toBeTruthy()
  await expect.poll(async () => (await cards.first().boundingBox())?.y).toBeCloseTo(place?.y ?? 0, 0)
  expect(await cards.first().evaluate((card) => getComputedStyle(card).visibility)).toBe('visible')
})
