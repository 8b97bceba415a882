import { expect } from 'vitest'
import { HomeBackgroundConfig } from '#common/records/themes/home_background_config.ts'
import { connectToCore } from './connect_to_core.ts'
import { createSolidColourPhoto } from './create_solid_colour_photo.ts'
import { test } from './end_to_end.ts'

test('in a wide window pages keep the width of a sheet, and a photo fills the window', async ({ person }) => {
  const { page } = person
  await page.setViewportSize({ width: 1240, height: 800 })
  const placeOf = async (selector: string) => {
    const { x, width } = (await page.locator(selector).last().boundingBox()) ?? {}
    return [x, width]
  }
  await person.taps('Add diary')
  await person.addsPhotos('Album', await createSolidColourPhoto())
  await page.getByRole('button', { name: 'IMG_0001.jpg' }).waitFor()
  await expect.poll(() => placeOf('main')).toEqual([300, 640])
  await person.goesBack()

  await person.taps('Sidebar')
  await expect.poll(async () => (await placeOf('[role="dialog"]'))[0]).toBe(300)
  await page.mouse.click(1100, 400)
  await page.getByRole('dialog').waitFor({ state: 'detached' })

  await page.getByRole('article').getByRole('button', { name: 'IMG_0001.jpg' }).click()
  await expect.poll(() => placeOf('main')).toEqual([0, 1240])
})

test('an entry can be created, written and saved with the keyboard alone', async ({ person }) => {
  const { page } = person
  const tabsTo = async (name: string) => {
    const button = page.getByRole('button', { name, exact: true })
    const hasFocus = () => button.evaluate((element) => element === document.activeElement)
    for (let tabs = 0; tabs < 12 && !(await hasFocus()); tabs++) await person.presses('Tab')
    expect(await hasFocus()).toBe(true)
    await person.presses('Enter')
  }
  await tabsTo('Add diary')
  await page.getByRole('textbox').waitFor()
  await page.keyboard.type('No mouse')
  await person.presses('Escape')
  await tabsTo('Save')
  await page.getByRole('article').getByText('No mouse').waitFor()
})

test('keys scroll the home page as soon as it has opened, and Tab stays on the month that the calendar shows', async ({
  person,
}) => {
  const { page } = person
  await page.setViewportSize({ width: 1240, height: 400 })
  await page.getByRole('article').first().waitFor()
  await person.presses('End')
  await expect
    .poll(() => page.locator('[data-long-list]').evaluate((list) => list.scrollTop))
    .toBeGreaterThan(0)

  await person.taps('Oct 24 Sat')
  await page.getByRole('button', { name: 'Previous month' }).focus()
  await person.presses('Tab')
  await person.presses('Tab')
  const focusedDay = page.locator('[aria-label="Sep 27, 2026"]:focus, [aria-label="Sep 28, 2026"]:focus')
  await focusedDay.waitFor()
  await person.waitsForRest()
  await person.sees('October 2026')
})

test('the icons of the phone’s status bar have the chosen colour over a background picture, and elsewhere that of the theme', async ({
  person,
  diary,
}) => {
  const { page } = person
  const statusBarColour = () => page.locator('meta[name="theme-color"]').getAttribute('content')
  for (const [darkStatusBar, color] of [
    [true, '#ffffff'],
    [false, '#000000'],
  ] as const) {
    const { core, socket } = await connectToCore(diary)
    const config = HomeBackgroundConfig.of({ backgroundImage: 'assets/example/3.jpeg', darkStatusBar })
    await core.settings.put('homeBackgroundConfig', HomeBackgroundConfig.toJsonText(config))
    socket.close()
    await person.reloads()
    await expect.poll(statusBarColour).toBe(color)
  }
  await person.opensSettings()
  await expect.poll(statusBarColour).not.toBe('#000000')
})
