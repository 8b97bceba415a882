import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect } from 'vitest'
import { DiaryUser } from '#common/records/account/user_profile.ts'
import { KeyValueStore } from '#core/settings/key_value_store.ts'
import { setupLocator } from '#core/setup_locator.ts'
import { MarketServer } from '../tools/market/market_server.ts'
import { test } from './end_to_end.ts'
import type { Person } from './person.ts'
import { RunningDiary } from './running_diary.ts'

/** A test with a market server, and a user who has an account and may approve submissions. */
const visit = test.extend<{ readonly market: MarketServer; readonly diary: RunningDiary }>({
  // biome-ignore lint/correctness/noEmptyPattern: the test runner reads from this pattern which fixtures are needed
  market: async ({}, use) => {
    const market = await MarketServer.start()
    await use(market)
    await market.stop()
  },
  diary: async ({ market }, use) => {
    const home = await mkdtemp(join(tmpdir(), 'diary-'))
    const settings = (await setupLocator({ home, album: '' })).get(KeyValueStore)
    settings.put('user', DiaryUser.toJsonText(DiaryUser.of({ email: 'ann@example.org', token: 'secret' })))
    await settings.flushed()
    const env = { DIARY_MARKET_SERVER: market.address, DIARY_REVIEWERS: 'ann@example.org' }
    const diary = await RunningDiary.start({ home, env })
    await use(diary)
    await diary.remove()
    await rm(home, { recursive: true, force: true })
  },
})

const colour = ({ page }: Person, name: string) =>
  page.evaluate((name) => getComputedStyle(document.documentElement).getPropertyValue(name), name)

/** Waits until the page has stopped moving. The browser would scroll to a button that is tapped while it still moves. */
const waitUntilAtRest = ({ page }: Person) =>
  page.waitForFunction(
    () => {
      const save = [...document.querySelectorAll('[aria-label="Save"]')].at(-1)
      const place = save?.getBoundingClientRect().left ?? -1
      const before = document.body.dataset.place
      document.body.dataset.place = String(place)
      return place > 0 && place < innerWidth && String(place) === before
    },
    null,
    { polling: 100 },
  )

const choosesColour = async (person: Person, slot: string, hex: string) => {
  await person.taps(slot)
  await person.types(hex, 'RGB')
  await person.presses('Enter')
  await person.taps('Done')
  await waitUntilAtRest(person)
}

visit(
  'a theme is generated from a colour, used, edited, submitted, deleted, and added again from the market',
  async ({ person, diary }) => {
    const { page } = person
    await person.taps('Sidebar')
    await person.taps('Custom theme')
    await person.taps('Add theme')
    await waitUntilAtRest(person)
    await person.types('Sea', 'Enter a theme name')
    await person.taps('Generate')
    await choosesColour(person, 'Primary color', '2196F3')
    await page.getByRole('radio', { name: 'Level 2' }).click()
    await page.getByRole('dialog').getByRole('button', { name: 'Generate' }).click()
    await person.taps('Save')

    await person.taps('Sea')
    await person.taps('Enable')
    const ink = await colour(person, '--primary')
    expect(ink).not.toBe('#ff5e03ff')

    await person.taps('Sea, More')
    await person.taps('Edit')
    await choosesColour(person, 'Card', 'FFEE88')
    await person.taps('Save')
    await expect.poll(() => colour(person, '--card')).toBe('#ffee88ff')
    expect(await colour(person, '--primary')).toBe(ink)

    await person.taps('Sea, More')
    await person.taps('Submit')
    await person.types('Ann', 'Enter the author')
    await person.taps('Submit')
    await person.sees('Please wait for review')
    await person.taps('Back')
    await person.taps('Sea, More')
    await person.taps('Delete')
    await person.taps('Confirm')
    await expect.poll(() => colour(person, '--primary')).toBe('#ff5e03ff')

    await person.taps('Theme market')
    await person.taps('Review')
    await person.taps('Approve')
    await person.taps('Confirm')
    await person.seesNoMore('Theme: Sea')
    await person.taps('Recent')
    const sea = page.getByRole('article', { name: 'Sea', exact: true })
    await sea.getByRole('button', { name: 'Add' }).click()
    await sea.getByRole('button', { name: 'Use' }).click()
    const themeInUse = ['#ffee88ff', ink]
    const seen = async () => [await colour(person, '--card'), await colour(person, '--primary')]
    await expect.poll(seen).toEqual(themeInUse)
    await diary.stop()
    await diary.start()
    await person.opens(diary)
    await expect.poll(seen).toEqual(themeInUse)
  },
)

visit(
  'a template from the market can be used in an entry, and a failing market shows an error',
  async ({ person, market }) => {
    await person.taps('Sidebar')
    await person.taps('Templates')
    await person.taps('Template market')
    await person.sees('A letter to myself')
    await person.types('Priya', 'Search template name or author')
    await person.seesNoMore('A letter to myself')
    await person.taps('Preview')
    await person.sees('What I left there:')
    await person.taps('Close')
    await person.taps('Add')
    await person.sees('Added to local templates')
    await person.taps('Back')
    await person.sees('Night walk')
    // A late response of the market server mustn't change the page that the user has opened meanwhile.
    market.behaviour = 'slow'
    await person.taps('Night walk, More')
    await person.taps('Submit')
    await person.sees('Template submission')
    await person.taps('Submit')
    await person.taps('Back')
    await person.taps('Night walk')
    await person.sees('Please wait for review')
    await person.taps('Save')
    market.behaviour = 'failing'
    await person.taps('Template market')
    await person.sees('Load failed: the server gives no proper answer')
    market.behaviour = 'well'
    await person.taps('Retry')
    await person.sees('Night walk')
    await person.taps('Back')
    await person.taps('Back')
    await person.presses('Escape')
    await person.taps('Add diary')
    await person.taps('Templates')
    await person.taps('Night walk')
    await person.sees('What I left there:')
  },
)
