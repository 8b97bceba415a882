import { expect } from 'vitest'
import { createSolidColourPhoto } from './create_solid_colour_photo.ts'
import { test } from './end_to_end.ts'

test('several entries get a place and a tag together, and are deleted together', async ({ person }) => {
  const { page } = person
  for (const text of ['Rain.', 'More rain.', 'Sun.']) {
    await person.taps('Add diary')
    await person.types(text)
    await person.goesBack()
    await person.sees(text)
  }
  const card = (text: string) =>
    page.getByRole('article').filter({ has: page.getByText(text, { exact: true }) })
  const choose = (text: string) => card(text).getByRole('button', { name: 'Multi-select' }).click()
  const confirm = async (question: RegExp) => {
    await page.getByText(question).waitFor()
    await person.taps('Confirm')
    await page.getByText(question).waitFor({ state: 'hidden' })
  }

  await card('Sun.').click({ button: 'right' })
  await person.taps('Multi-select')
  for (const name of ['Delete', 'Tag']) {
    await person.taps(name)
    await person.sees('Please select a diary')
    await person.seesNoMore('Please select a diary')
  }
  await choose('Rain.')
  await choose('Sun.')
  await choose('More rain.')
  await choose('Sun.')
  await person.sees('Selected diaries (2)')

  await person.taps('Location')
  await person.types('Pier', 'Search location / add address')
  await person.presses('Enter')
  await person.taps('Pier')
  await confirm(/^Set the location/)
  await person.taps('Tag')
  await page.keyboard.type('weather')
  await person.presses('Enter')
  await person.taps('Done')
  await expect.poll(() => card('Rain.').getByText('#weather').count()).toBe(1)
  for (const [text, count] of [
    ['Rain.', 1],
    ['More rain.', 1],
    ['Sun.', 0],
  ] as const) {
    await expect(
      card(text)
        .getByText(/Pier|#weather/)
        .count(),
    ).resolves.toBe(count * 2)
  }

  await person.taps('Delete')
  await confirm(/^Delete the selected/)
  await person.sees('Delete success')
  await person.seesNoMore('More rain.')
  await person.sees('Selected diaries (0)')
  await person.goesBack()
  await person.sees('Sun.')
  await person.taps('Add diary')
})

test('a long press on a photo opens the menu of its card, and a tap opens the photo', async ({ person }) => {
  const { page } = person
  await person.taps('Add diary')
  await person.addsPhotos('Album', await createSolidColourPhoto())
  await page.getByRole('button', { name: 'IMG_0001.jpg' }).waitFor()
  await person.goesBack()
  const shown = page.getByRole('article').getByRole('button', { name: 'IMG_0001.jpg' })

  await shown.click({ delay: 700 })
  await person.taps('Multi-select')
  await person.sees('Selected diaries (0)')
  await person.taps('Cancel')
  await shown.click()
  await page.getByRole('dialog').locator('img').first().waitFor()
})
