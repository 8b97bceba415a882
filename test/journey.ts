import type { BrowserContext } from 'playwright-core'
import { test as base } from 'vitest'
import { openBrowser, Person, phone } from './person.ts'
import { RunningDiary, type Settings } from './running_diary.ts'

interface Hands {
  /** With which the diary starts: `test.extend({ settings: { env } })` has others. */
  readonly settings: Settings
  /** Whether pages slide and fade: only in tests about that, `test.extend({ motion: 'no-preference' })`. */
  readonly motion: 'reduce' | 'no-preference'
  readonly diary: RunningDiary
  readonly browser: BrowserContext
  /** An English phone; its person has opened the diary already. */
  readonly person: Person
}

/** Then it is one day everywhere. The first entries are dated by Greenwich, and a phone in Shanghai shows today's. */
const noon = `${new Date().toISOString().slice(0, 10)}T12:00:00Z`

/** A test that does what a person does, on a diary and in a browser of its own. */
export const test = base.extend<Hands>({
  settings: { now: noon },
  diary: async ({ settings }, use) => {
    const diary = await RunningDiary.start(settings)
    await use(diary)
    await diary.remove()
  },
  motion: 'reduce',
  browser: async ({ diary: _, motion }, use) => {
    const context = await (await openBrowser()).newContext({
      ...phone,
      locale: 'en-GB',
      reducedMotion: motion,
    })
    await use(context)
    await context.close()
  },
  person: async ({ diary, browser }, use) => {
    const person = new Person(await browser.newPage())
    await person.opens(diary)
    await use(person)
  },
})
