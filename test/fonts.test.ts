import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect } from 'vitest'
import { test } from './end_to_end.ts'
import type { Person } from './person.ts'

const fontFile = new URL(
  '../node_modules/@fontsource-variable/ysabeau-office/files/ysabeau-office-latin-wght-normal.woff2',
  import.meta.url,
)

/**
 * Name of a font with two difficulties: quotation marks, and the number that browsers add to the name of a file that exists
 * twice.
 */
const name = 'Pen "b" (1)'
const file = `${name}.woff2`

async function addsFonts(person: Person, files: Readonly<Record<string, Buffer>>): Promise<void> {
  const picked = Object.entries(files).map(([name, buffer]) => ({ name, mimeType: 'font/woff2', buffer }))
  await person.picksFiles('Add', picked)
}

/** Returns the page's first font family, and whether that font has loaded. */
const pageFont = ({ page }: Person) =>
  page.evaluate(() => {
    const family = getComputedStyle(document.body).fontFamily.split(',')[0]
    return [family, [...document.fonts].some((face) => face.family === family && face.status === 'loaded')]
  })

test('an added font is used even after a restart, and a broken file changes nothing', async ({
  person,
  diary,
}) => {
  const pen = await readFile(fontFile)
  const chooseFont = async () => {
    await person.opensSettings('Appearance')
    await person.taps('Font')
    await person.taps('Font style')
  }
  await chooseFont()
  await addsFonts(person, { [file]: pen, 'Broken.ttf': Buffer.from('no font') })
  await person.sees('Select font (2)')
  // An added font with the same name as the app's own font must not replace that one, neither on the pages nor in the list of
  // fonts.
  await addsFonts(person, { 'LXGWWenKaiLite.woff2': pen })
  await person.taps('Font LXGWWenKaiLite, Delete')
  await person.taps('Confirm')
  await person.sees('Select font (2)')
  await person.taps(`${name}, Share`)
  await person.sees('Saved to')
  await person.taps(name)
  await person.taps('Done')
  await expect.poll(() => pageFont(person)).toEqual([JSON.stringify(name), true])

  await diary.stop()
  await diary.start()
  await person.opens(diary)
  await expect.poll(() => pageFont(person)).toEqual([JSON.stringify(name), true])
  await chooseFont()
  await addsFonts(person, { [file]: Buffer.from('broken') })
  await person.sees(`Not a font that can be used: ${file}`)
  await person.sees('Select font (2)')
  expect(await readFile(join(diary.home, 'documents/font', file))).toEqual(pen)
})

test('scrolling over a slider does not change its value', async ({ person }) => {
  const { page } = person
  await page.setViewportSize({ width: 390, height: 500 })
  await person.opensSettings('Appearance')
  await person.taps('Font')
  const slider = page.getByRole('slider').first()
  const before = await slider.inputValue()
  await person.waitsForRest()
  const { x = 0, y = 0, width = 0 } = (await slider.boundingBox()) ?? {}
  await person.drags([x + 9, y + 22], [x + 12, y - 30], 40)
  await expect.poll(async () => (await slider.boundingBox())?.y).toBeLessThan(y - 20)
  expect(await slider.inputValue()).toBe(before)

  // Wait, because a tap would only stop the page while it still scrolls.
  await person.waitsForRest()
  const top = (await slider.boundingBox())?.y ?? 0
  await page.touchscreen.tap(x + width - 2, top + 22)
  await expect.poll(async () => Number(await slider.inputValue())).toBeGreaterThan(Number(before))
})
