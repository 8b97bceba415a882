import type { Page } from 'playwright-core'
import { Person } from '../../test/person.ts'
import { printLateFrames } from './late_frames.ts'
import { withLongDiary } from './long_diary.ts'
import { medianOf, printTime } from './measure.ts'

/** Measures how long the search and the album take in a diary of many years. */
export const benchSearchAndAlbum = (count: number) =>
  withLongDiary(count, async (diary, context) => {
    const person = new Person(await context.newPage())
    await person.opens(diary)
    await person.page.locator('article').first().waitFor()
    await benchSearch(person)
    await benchAlbum(person)
  })

type UserAction = 'press the search key' | 'tap'

/**
 * Returns the time in ms from an action until a new element is painted at a fixed place of the screen. `awaited` is the CSS
 * selector of the element.
 */
function timeUntilPainted(page: Page, action: UserAction, on: string, awaited: string): Promise<number> {
  return page
    .locator(on)
    .last()
    .evaluate(
      async (element: HTMLElement, { action, awaited }) => {
        const at = () => document.elementFromPoint(120, 330)?.closest(awaited)
        const before = at()
        const start = performance.now()
        if (action === 'tap') element.click()
        else element.dispatchEvent(new KeyboardEvent('keydown', { key: 'Enter', bubbles: true }))
        const isThere = (found: Element | null | undefined) =>
          found &&
          found !== before &&
          [...found.querySelectorAll('img')].slice(0, 1).every((img) => img.complete)
        while (!isThere(at())) {
          if (performance.now() - start > 10_000) throw new Error(`Nothing has come of ${element.outerHTML}`)
          await new Promise(requestAnimationFrame)
        }
        await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
        return performance.now() - start
      },
      { action, awaited },
    )
}

async function benchSearch({ page }: Person): Promise<void> {
  const searches: number[] = []
  const chips: number[] = []
  for (const word of ['rain', 'Mum', '今天', 'tea', 'a', '100%', 'the']) {
    await page.getByRole('button', { name: 'Search' }).click()
    await page.keyboard.type(word)
    // Waits as long as users need between typing and the search key. Meanwhile the core reads ahead for the search.
    await page.waitForTimeout(300)
    searches.push(await timeUntilPainted(page, 'press the search key', 'input', 'article'))
    const chip = page.locator('button', { hasText: /^#.*\(\d+\)$/ }).first()
    chips.push(
      await chip.evaluate(async (button: HTMLElement) => {
        const start = performance.now()
        button.click()
        await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
        return performance.now() - start
      }),
    )
    await page.goBack()
    await page.waitForTimeout(500)
  }
  printTime('searching', medianOf(searches))
  printTime('slowest search', Math.max(...searches))
  printTime('filtering the results', medianOf(chips))
}

async function benchAlbum(person: Person): Promise<void> {
  const { page } = person
  const openings: number[] = []
  for (let time = 0; time < 5; time++) {
    openings.push(await timeUntilPainted(page, 'tap', 'button[aria-label="Photo album"]', 'button:has(img)'))
    await page.goBack()
    await page.waitForTimeout(1000)
  }
  printTime('opening the album', medianOf(openings))
  await person.taps('Photo album')
  await person.taps('Image layout')
  await page.waitForTimeout(2000)
  // The year marks appear only once the album scrolls.
  await person.drags([195, 600], [195, 500])
  await printLateFrames(page, 'scrolling through the album by its year marks', () =>
    person.drags([382, 220], [382, 600], 240),
  )
  printTime('loading the pictures at its end', await timeUntilPicturesLoaded(page))
}

/** Returns the time in ms until every tile on the screen shows its picture. */
function timeUntilPicturesLoaded(page: Page): Promise<number> {
  return page.evaluate(async () => {
    const start = performance.now()
    const isMissing = (tile: Element) => {
      const { top, bottom } = tile.getBoundingClientRect()
      const picture = tile.querySelector('img')
      return bottom > 0 && top < innerHeight && !(picture?.complete && picture.naturalWidth > 0)
    }
    while ([...document.querySelectorAll('section [class*="cells"] > *')].some(isMissing)) {
      if (performance.now() - start > 20_000) throw new Error('A picture never came')
      await new Promise(requestAnimationFrame)
    }
    return performance.now() - start
  })
}
