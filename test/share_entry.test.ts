import { readdir, rm, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { expect, onTestFinished } from 'vitest'
import { addEntries } from './add_entries.ts'
import { createSolidColourPhoto } from './create_solid_colour_photo.ts'
import { test } from './end_to_end.ts'
import { FakeWebsites } from './fake_websites.ts'
import type { Person } from './person.ts'
import { countMarkerPixels, markerColours, openPicture, saveSharedPicture } from './save_shared_picture.ts'

const opensCardMenu = ({ page }: Person, words: string) =>
  page.locator('article', { hasText: words }).click({ button: 'right', position: { x: 9, y: 9 } })

const opensHomeMenu = ({ page }: Person) =>
  page.locator('header').getByRole('button', { name: 'More' }).click()

test('the shared picture of an entry contains all of its text and photos, however tall it is', async ({
  diary,
  person,
}) => {
  const words = Array.from({ length: 850 }, (_, line) => `The lake was there again, ${line}.`).join('\n')
  const web = await FakeWebsites.start({
    '/sea.jpg': async (_, answer) =>
      answer
        .writeHead(200, { 'Content-Type': 'image/jpeg' })
        .end((await createSolidColourPhoto(markerColours[4])).buffer),
  })
  onTestFinished(() => web.close())
  const photos = [...markerColours.slice(0, 4), web.address('/sea.jpg')]
  await addEntries(diary, [{ id: 'lake', words, photos }])
  await person.reloads()
  await opensCardMenu(person, 'The lake was')
  await person.taps('Share')
  await person.sees('via CalvorinDiary')
  const picture = await saveSharedPicture(diary, person)
  const { width, height } = await openPicture(picture).metadata()
  expect(width).toBe(390 * 3)
  // The shared picture has more rows of pixels than a canvas can have.
  expect(height).toBeGreaterThan(65_536)
  expect(Math.min(...(await countMarkerPixels(picture)))).toBeGreaterThan(90_000)
})

test('a blurred entry is unreadable in its shared picture, and a picture that cannot be saved leaves no file', async ({
  diary,
  person,
}) => {
  const words = 'She told me where the key lies.'
  await addEntries(diary, [
    { id: 'secret', words, blur: true, photos: markerColours },
    { id: 'open', words: 'Rain' },
  ])
  await person.reloads()
  await opensCardMenu(person, words)
  await person.taps('Share')
  await person.sees('via CalvorinDiary')
  const [one, other] = [await saveSharedPicture(diary, person), await saveSharedPicture(diary, person)]
  // Blurred text is replaced by random letters, different ones each time. So nobody can find the text by blurring guesses and
  // comparing.
  expect(one.equals(other)).toBe(false)
  expect(Math.max(...(await countMarkerPixels(one)))).toBeLessThan(100)

  await rm(join(diary.home, 'album'), { recursive: true })
  await writeFile(join(diary.home, 'album'), 'no folder')
  await person.page.getByRole('button', { name: 'Save', exact: true }).click()
  await person.sees('Failed to share image')
  expect(await readdir(join(diary.home, 'tmp/picked'))).toEqual([])
  await person.goesBack()

  // A shared picture of several entries leaves out blurred ones.
  await opensHomeMenu(person)
  await person.taps('Share current page')
  await person.sees('via CalvorinDiary')
  const cards = person.page.locator('main:not([inert]) article')
  await expect
    .poll(() => cards.allInnerTexts())
    .toEqual(expect.arrayContaining([expect.stringMatching('Rain')]))
  expect((await cards.allInnerTexts()).join()).not.toContain('key')
})
