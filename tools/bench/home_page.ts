import type { Locator, Page } from 'playwright-core'
import { HomeDiaryType } from '#common/records/home/home_entry_lists.ts'
import { HomePageConfig } from '#common/records/home/home_page_config.ts'
import { connectToCore } from '../../test/connect_to_core.ts'
import { printLateFrames } from './late_frames.ts'
import { withLongDiary } from './long_diary.ts'
import { medianOf, printTime } from './measure.ts'

/** Measures how long users wait on the home page. */
export const benchHomePage = (count: number) =>
  withLongDiary(count, async (diary, context) => {
    const list = async (mode: 1 | 2) => {
      const { core, socket } = await connectToCore(diary)
      // Removes the pins from entries. Pinned entries are at the top of every list, so a new list would begin with the same
      // card as the last one.
      await core.settings.remove('pin_diary')
      const config = HomePageConfig.of({ homeDiaryType: HomeDiaryType.valueOf(mode) })
      await core.settings.put('home_page_config', HomePageConfig.toJsonText(config))
      socket.close()
    }
    await list(1)
    const page = await context.newPage()
    // Starts the browser's page first: users open the diary in a browser that is already running.
    await page.goto('data:text/html,')
    printTime('first cards after a start', await timeUntilFirstCard(page, diary.address))
    const reloads = [1, 2, 3, 4, 5].map(() => () => timeUntilFirstCard(page, diary.address))
    const times: number[] = []
    for (const reload of reloads) times.push(await reload())
    printTime('first cards after a reload', medianOf(times))
    await benchTaps(page)
    await list(2)
    await timeUntilFirstCard(page, diary.address)
    await scrollAndReturn(page)
  })

/** Returns the time in ms from the request of the page until the card of the first entry is painted. */
async function timeUntilFirstCard(page: Page, address: string): Promise<number> {
  await page.goto(address)
  return page.evaluate(async () => {
    while (!document.querySelector('article')) await new Promise(requestAnimationFrame)
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
    return performance.now()
  })
}

/** Returns the time in ms from a tap that changes the list until the first entry of the new list is painted. */
async function timeUntilNextList(tapped: Locator): Promise<number> {
  return tapped.evaluate(async (button: HTMLElement) => {
    const before = document.querySelector('article')
    const start = performance.now()
    button.click()
    while (!document.querySelector('article') || document.querySelector('article') === before) {
      if (performance.now() - start > 10_000) throw new Error(`Nothing has come of ${button.textContent}`)
      await new Promise(requestAnimationFrame)
    }
    await new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
    return performance.now() - start
  })
}

async function benchTaps(page: Page): Promise<void> {
  const rest = () => page.waitForTimeout(500)
  await page.locator('h1 button').click()
  await rest()
  const days = page.locator('button[aria-pressed="false"]:enabled:has([data-written="true"])')
  const ofDays: number[] = []
  for (const day of await days.all()) {
    ofDays.push(await timeUntilNextList(day))
    await rest()
  }
  printTime('tapping a day', medianOf(ofDays))

  const ofModes: number[] = []
  const ofTags: number[] = []
  for (const mode of ['Star Diary', 'All diaries', 'Comments diary', 'All diaries']) {
    await page.getByRole('button', { name: 'Sidebar' }).click()
    await rest()
    ofModes.push(await timeUntilNextList(page.getByRole('radio', { name: mode })))
    await rest()
    const tag = page.locator('article button', { hasText: '#' }).first()
    if ((await tag.count()) > 0) ofTags.push(await timeUntilNextList(tag))
    await rest()
  }
  printTime('choosing another list in the sidebar', medianOf(ofModes))
  printTime('tapping a tag', medianOf(ofTags))
}

/** Scrolls through a few hundred entries and back at the speed of a fast swipe. */
async function scrollAndReturn(page: Page): Promise<void> {
  const input = await page.context().newCDPSession(page)
  const swipeBy = (yDistance: number) =>
    // A synthetic touch doesn't scroll in a headless browser, so this uses the mouse.
    input.send('Input.synthesizeScrollGesture', {
      ...{ x: 195, y: 420, yDistance, speed: 6000, gestureSourceType: 'mouse', preventFling: true },
    })
  const seen = () =>
    page.evaluate(() => {
      const card = [...document.querySelectorAll('article')].find(
        (card) => card.getBoundingClientRect().bottom > 100,
      )
      return { text: card?.textContent, top: card?.getBoundingClientRect().top ?? 0 }
    })
  await swipeBy(-3000)
  await page.waitForTimeout(500)
  const before = await seen()
  await printLateFrames(page, 'scrolling', () => swipeBy(-60_000))
  await swipeBy(60_000)
  await page.waitForTimeout(500)
  const after = await seen()
  const place =
    after.text === before.text ? `${Math.round(Math.abs(after.top - before.top))} points off` : 'gone'
  console.log(`position of the first card after scrolling back: ${place}`)
}
