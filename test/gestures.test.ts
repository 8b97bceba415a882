import { expect } from 'vitest'
import { bottomSheetRow, opensLayersTab, seesLayerResult } from './controls_gallery.ts'
import { test } from './end_to_end.ts'

/** A test with animations, which are off in most tests, for how pages slide in and out. */
const inMotion = test.extend({ motion: 'no-preference' })

inMotion(
  'a tap on a page that slides in hits the button that will be there, not one that is passing by',
  async ({ person }) => {
    const { page } = person
    const middle = async (name: string) => {
      const { x, width, y, height } = (await page
        .getByRole('button', { name, exact: true })
        .boundingBox()) ?? {
        x: Number.NaN,
        width: 0,
        y: 0,
        height: 0,
      }
      return [x + width / 2, y + height / 2] as const
    }
    await person.taps('Add diary')
    await person.waitsForRest()
    const tag = await middle('Tag')
    const tagOffset = async () => (await middle('Tag'))[0] - tag[0]
    await person.goesBack()
    await page.getByRole('button', { name: 'Tag', exact: true }).waitFor({ state: 'detached' })
    await page.evaluate(() => document.documentElement.style.setProperty('--m-arrive', '12s'))

    await page.touchscreen.tap(...(await middle('Add diary')))
    await expect.poll(tagOffset).toBeLessThan(200)
    await page.touchscreen.tap(...(await middle('Tag')))
    await expect.poll(tagOffset).toBeLessThan(60)
    expect(await tagOffset()).toBeGreaterThan(0)
    expect(await page.getByRole('dialog').count()).toBe(0)
    await page.touchscreen.tap(...tag)
    await page.getByRole('dialog').waitFor()
    expect(await tagOffset()).toBe(0)
  },
)

inMotion('a tap on a panel that is closing does not reach the page below', async ({ person }) => {
  const { page } = person
  await person.taps('Add diary')
  await person.types('Rain.')
  await person.goesBack()
  await person.waitsForRest()
  const { x = 0, y = 0 } = (await page.getByRole('article').first().boundingBox()) ?? {}
  await person.taps('Sidebar')
  await person.waitsForRest()
  await page.evaluate(() => document.documentElement.style.setProperty('--m-move', '3s'))
  await person.taps('All diaries')
  await page.locator('[data-catches-taps]').waitFor()
  await page.touchscreen.tap(x + 30, y + 30)
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  expect(await page.getByRole('textbox').count()).toBe(0)
  await page.touchscreen.tap(x + 30, y + 30)
  await page.getByRole('textbox').first().waitFor()
})

test('a double tap on a button acts once, and does not hit what has replaced the button', async ({
  person,
}) => {
  const { page } = person
  const tapsTwice = async (name: string) => {
    const button = page.getByRole('button', { name, exact: true })
    const { x = 0, y = 0 } = (await button.boundingBox()) ?? {}
    await page.touchscreen.tap(x + 20, y + 20)
    await page.touchscreen.tap(x + 22, y + 18)
  }
  await person.taps('Add diary')
  // Wait until the page has slid in. Before that, a tap hits the button that will be at this place in the end.
  await person.waitsForRest()
  await person.taps('Rich text')
  await person.taps('Divider')
  await person.types('* * *', 'Custom divider content')
  await person.waits(600)
  await tapsTwice('Add')
  await person.sees('Saved as template')
  await person.waits(300)
  await person.sees('Saved as template')
})

inMotion('a double tap on Save does not open the entry below the closing page', async ({ person }) => {
  const { page } = person
  await person.taps('Add diary')
  await person.types('Rain.\n'.repeat(40))
  await person.waitsForRest()
  const { x = 0, y = 0 } = (await page.getByRole('button', { name: 'Save', exact: true }).boundingBox()) ?? {}
  const finger = await page.context().newCDPSession(page)
  const begin = Date.now()
  const tapsAfter = async (time: number) => {
    const timestamp = (begin + time) / 1000
    const touchPoints = [{ x: x + 20, y: y + 15 }]
    await finger.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints, timestamp })
    await finger.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [], timestamp })
  }
  await page.evaluate(() => document.documentElement.style.setProperty('--m-move', '12s'))
  await tapsAfter(0)
  await page.locator('main[inert]').last().waitFor()
  await tapsAfter(200)
  await page.locator('main[inert]').waitFor({ state: 'detached' })
  await person.waits(300)
  expect(await page.getByRole('textbox').count()).toBe(0)
})

inMotion('a page does not change its content while it slides away', async ({ person }) => {
  const { page } = person
  await person.taps('Add diary')
  await page.locator('[contenteditable]:focus').waitFor()
  const bar = page.locator('main').last().locator('header')
  const words = await bar.innerText()
  await page.evaluate(() => document.documentElement.style.setProperty('--m-move', '6s'))
  await person.goesBack()
  await page.locator('main[inert]').last().waitFor()
  await person.waits(300)
  expect(await bar.innerText()).toBe(words)
})

test('a swipe from the edge goes back, and a short one does not', async ({ person }) => {
  await opensLayersTab(person)
  await person.drags([6, 400], [90, 404], 40)
  await person.waitsForRest()
  expect(await person.page.getByRole('heading', { name: 'GalleryPage' }).isVisible()).toBe(true)
  await person.drags([6, 400], [330, 404])
  await person.sees('Recycle bin')
})

test('swiping changes the tab, and each tab keeps its scroll position', async ({ person }) => {
  const { page } = person
  await opensLayersTab(person)
  const row = page.getByText('showWarn')
  const place = async () => (await row.boundingBox())?.y ?? 0
  const top = await place()
  await person.drags([195, 700], [195, 500], 40)
  await person.waitsForRest()
  const scrolled = await place()
  expect(scrolled).toBeLessThan(top)
  await person.drags([60, 500], [380, 500])
  await expect
    .poll(() => page.getByRole('tab', { name: 'DiaryImage' }).getAttribute('aria-selected'))
    .toBe('true')
  await row.waitFor({ state: 'hidden' })
  await person.taps('NavigationHelper')
  await expect.poll(place).toBe(scrolled)
})

test('pages stay under the finger that holds them exactly halfway between two tabs', async ({ person }) => {
  const { page } = person
  await person.opensGallery()
  await person.waitsForRest()
  const pages = page.locator('[data-still]').last()
  const position = () => pages.evaluate(({ scrollLeft }) => scrollLeft)
  const halfway = (page.viewportSize()?.width ?? 0) / 2
  const finger = await page.context().newCDPSession(page)
  const touches = (type: 'touchStart' | 'touchMove', x: number) =>
    finger.send('Input.dispatchTouchEvent', { type, touchPoints: [{ x, y: 500 }] })
  await touches('touchStart', 360)
  await touches('touchMove', 260)
  await expect.poll(position).toBeGreaterThan(0)
  await touches('touchMove', 260 - halfway + (await position()))
  await person.waits(300)
  expect(await position()).toBe(halfway)
})

inMotion('a tap on another tab and at once on the old one leaves the old one open', async ({ person }) => {
  await opensLayersTab(person)
  await person.waitsForRest()
  const row = person.page.getByText('showWarn')
  const place = await row.boundingBox()
  await person.page.evaluate(async () => {
    const selected = document.querySelector<HTMLElement>('[role=tab][aria-selected=true]')
    const previous = selected?.previousElementSibling as HTMLElement
    previous.click()
    await new Promise(requestAnimationFrame)
    selected?.click()
  })
  await person.waitsForRest()
  expect(await row.boundingBox()).toEqual(place)
})

inMotion('a tap on the page while it slides to another tab keeps that tab', async ({ person }) => {
  await opensLayersTab(person)
  await person.waitsForRest()
  const stays = await person.page.evaluate(async () => {
    const tab = document.querySelector('[role=tab][aria-selected=true]')
      ?.previousElementSibling as HTMLElement
    tab.click()
    await new Promise(requestAnimationFrame)
    document
      .elementFromPoint(innerWidth / 2, innerHeight - 40)
      ?.dispatchEvent(new PointerEvent('pointerdown', { bubbles: true }))
    for (let frame = 0; frame < 40; frame++) {
      await new Promise(requestAnimationFrame)
      if (tab.ariaSelected !== 'true') return false
    }
    return true
  })
  expect(stays).toBe(true)
})

test('a swipe from the edge opens the sidebar, a swipe back closes it, and scrolling does neither', async ({
  person,
}) => {
  const sidebar = person.page.getByRole('dialog')
  await person.drags([20, 600], [45, 400])
  await person.drags([200, 400], [380, 400])
  expect(await sidebar.count()).toBe(0)
  await person.drags([20, 400], [280, 404])
  await person.sees('Star Diary')
  await person.waitsForRest()
  await person.drags([280, 400], [60, 404])
  await sidebar.waitFor({ state: 'detached' })
})

test('pages open and close only by opacity and transform, which the compositor can animate while the page is busy', async ({
  person,
}) => {
  await person.page.evaluate(() => {
    const { animate } = Element.prototype
    window.animated = new Set()
    Element.prototype.animate = function (frames, timing) {
      for (const frame of [frames].flat()) for (const name in frame) window.animated?.add(name)
      return animate.call(this, frames, timing)
    }
  })
  await opensLayersTab(person)
  await person.taps(bottomSheetRow)
  await person.taps('2')
  await seesLayerResult(person, '2')
  await person.goesBack()
  await person.sees('Recycle bin')
  const animated = await person.page.evaluate(() => [...(window.animated ?? [])])
  expect(animated).toContain('transform')
  expect(['opacity', 'transform', 'translate']).toEqual(expect.arrayContaining(animated))
})

declare global {
  interface Window {
    animated?: Set<string>
  }
}
