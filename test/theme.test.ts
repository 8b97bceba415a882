import { expect } from 'vitest'
import { createSolidColourPhoto } from './create_solid_colour_photo.ts'
import { test } from './end_to_end.ts'
import type { Person } from './person.ts'

/** Returns two colours of the current theme: the background of all pages except the home page, and the primary colour. */
const themeColours = ({ page }: Person) =>
  page.evaluate(() =>
    ['--background', '--primary'].map((name) =>
      getComputedStyle(document.documentElement).getPropertyValue(name),
    ),
  )

test('a theme colour and dark mode apply at once, and again after a restart', async ({ person, diary }) => {
  const openTheme = async () => {
    await person.opensSettings('Appearance')
    await person.taps('Theme')
  }
  await openTheme()
  expect(await themeColours(person)).toEqual(['#f6f6f6ff', '#ff5e03ff'])
  await person.taps('Bamboo green')
  await person.taps('Dark mode')
  const chosen = ['#0e0e0fff', '#1ba784ff']
  expect(await themeColours(person)).toEqual(chosen)

  await diary.stop()
  await diary.start()
  await person.opens(diary)
  await openTheme()
  expect(await themeColours(person)).toEqual(chosen)
  expect(await person.page.getByRole('radio', { name: 'Bamboo green' }).isChecked()).toBe(true)
  await person.taps('Follow system')
  expect(await themeColours(person)).toEqual(['#f6f6f6ff', '#1ba784ff'])
})

test('black text stays black on the light cards of a dark theme', async ({ person }) => {
  const { page } = person
  await person.taps('Add diary')
  await person.taps('Rich text')
  await person.taps('Text Color')
  await person.taps('Done')
  await page.keyboard.type('ink')
  await person.taps('Save')
  const colour = () => page.locator('article [data-color]').evaluate((words) => getComputedStyle(words).color)
  const chosen = await colour()
  await person.taps('Sidebar')
  await person.taps('Custom theme')
  await person.taps('Enable')
  await person.taps('Dusk Orchard')
  await expect.poll(() => page.locator('html').getAttribute('data-theme')).toBe('dark')
  expect(await colour()).toBe(chosen)
})

test('an imported theme looks the same in its preview and in use', async ({ person, browser }) => {
  const { page } = person
  await browser.grantPermissions(['clipboard-read', 'clipboard-write'])
  await person.taps('Sidebar')
  await person.taps('Custom theme')
  await person.taps('Blue, More')
  await person.taps('Share (copy)')
  await person.sees('Copy success')
  await person.taps('Add theme')
  // Wait until the pages have stopped sliding. Before that, a click would scroll its button into view, and so turn the pages.
  await person.waitsForRest()
  await person.taps('Paste')
  await person.sees('Import successful')
  await person.types('Blue again', 'Enter a theme name')
  await person.waitsForRest()
  // The test goes back while the page is still snapping into place after this swipe.
  await person.drags([350, 600], [40, 600])
  const preview = page.locator('[data-custom="true"]').last()
  const slots = ['--background', '--on-background', '--card', '--on-card', '--primary', '--location']
  const drawn = (place: typeof preview) =>
    place.evaluate((element, names) => {
      const style = getComputedStyle(element)
      return names.map((name) => style.getPropertyValue(name))
    }, slots)
  const tried = await drawn(preview)
  expect(tried[0]).toBe('#e3f2ffff')
  await person.goesBack()
  await person.waitsForRest()
  await person.taps('Save')
  await person.taps('Search')
  await person.types('again', 'Enter a theme name')
  await person.seesNoMore('Snow')
  await person.taps('Blue again')
  await person.taps('Enable')
  expect(await drawn(page.locator(':root'))).toEqual(tried)

  // While a custom theme is in use, the app's own colour is still marked as chosen. Tapping it must bring it back.
  await person.goesHome()
  await person.opensSettings('Appearance')
  await person.taps('Theme')
  await person.taps('Orange')
  expect(await themeColours(person)).toEqual(['#f6f6f6ff', '#ff5e03ff'])
})

test('a theme can be generated from a given colour or from a photo', async ({ person }) => {
  const { page } = person
  await person.taps('Sidebar')
  await person.taps('Custom theme')
  await person.taps('Add theme')
  await person.waitsForRest()
  await person.taps('Generate')
  await person.taps('Primary color')
  await person.types('1BA784', 'RGB')
  await person.taps('Done')
  await person.taps('Generate')
  await page.getByRole('button', { name: /^On Surface\s*Green$/ }).waitFor()
  await person.taps('Generate')
  await person.picksFiles(
    'Choose from album',
    await createSolidColourPhoto('#1565c0', { width: 4000, height: 3000 }),
  )
  await page.getByRole('dialog').getByRole('img', { name: 'Blue', exact: true }).waitFor()
})
