import type { BrowserContext } from 'playwright-core'
import { test as base } from 'vitest'
import { openBrowser, Person, phoneOptions } from './person.ts'
import { type DiaryStartOptions, RunningDiary } from './running_diary.ts'

interface Fixtures {
  /** Options with which the diary starts. A test changes them by `test.extend({ settings: { env } })`. */
  readonly settings: DiaryStartOptions
  /**
   * Whether pages are animated, for example slide and fade. Only tests about that set `test.extend({ motion: 'no-preference'
   * })`.
   */
  readonly motion: 'reduce' | 'no-preference'
  readonly diary: RunningDiary
  readonly browser: BrowserContext
  /** A user with an English phone who has already opened the diary. */
  readonly person: Person
}

/**
 * Start time of the diary's clock, the same for every run. It is the same day in UTC and in Shanghai: the first entries are
 * dated in UTC, but the phone shows today's entries in its own time zone.
 */
const octoberNoon = '2026-10-24T12:00:00Z'

/** An end-to-end test with a diary and a browser of its own. */
export const test = base.extend<Fixtures>({
  settings: { now: octoberNoon },
  diary: async ({ settings }, use) => {
    const diary = await RunningDiary.start(settings)
    await use(diary)
    await diary.remove()
  },
  motion: 'reduce',
  browser: async ({ diary: _, motion }, use) => {
    const context = await (await openBrowser()).newContext({
      ...phoneOptions,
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
