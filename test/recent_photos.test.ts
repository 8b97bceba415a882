import { copyFile, mkdir, readdir } from 'node:fs/promises'
import { join } from 'node:path'
import { expect } from 'vitest'
import { createSolidColourPhoto } from './create_solid_colour_photo.ts'
import { test } from './end_to_end.ts'

const lake = join(import.meta.dirname, '../tools/sample/photos/lake-wide.webp')

test('a new photo of the device is offered once, and a photo from the camera gets into entry and album', async ({
  person,
  diary,
}) => {
  const { page } = person
  const album = join(diary.home, 'album')
  await mkdir(album)
  await copyFile(lake, join(album, 'lake.webp'))
  await page.context().grantPermissions(['camera'])
  await person.taps('Add diary')
  await person.taps('Album')
  await person.taps('lake.webp')
  await person.taps('Confirm(1)')
  await person.taps('Album')
  await person.taps('Take a photo')
  await expect
    .poll(() => page.locator('video').evaluate((video: HTMLVideoElement) => video.videoWidth))
    .toBeGreaterThan(0)
  await person.taps('Take a photo')
  await person.taps('Done')
  await expect.poll(() => readdir(album)).toHaveLength(2)
  await expect.poll(() => page.getByRole('button', { name: 'Delete' }).count()).toBe(2)
  await person.taps('Album')
  await person.sees('Recent photos')
  await expect(page.locator('[aria-label="lake.webp"][aria-pressed]').count()).resolves.toBe(0)
})

test('photos are added in the order in which they were chosen, from the album or with the browser’s picker', async ({
  person,
  diary,
}) => {
  const { page } = person
  const album = join(diary.home, 'album')
  await mkdir(album)
  for (const name of ['a.webp', 'b.webp', 'c.webp']) await copyFile(lake, join(album, name))
  await person.taps('Add diary')
  await person.taps('Album')
  await page.getByRole('button', { name: 'Album', exact: true }).last().click()
  for (const name of ['c.webp', 'a.webp', 'b.webp', 'a.webp']) await person.taps(name)
  await person.taps('Confirm(2)')
  const names = () =>
    diary.rows<{ name: string }>('SELECT name FROM diary_media ORDER BY position').map(({ name }) => name)
  await expect.poll(names).toEqual(['c.webp', 'b.webp'])
  await person.taps('Album')
  await page.getByRole('button', { name: 'Album', exact: true }).last().click()
  await person.picksFiles('System default', await createSolidColourPhoto())
  await expect.poll(names).toEqual(['c.webp', 'b.webp', 'IMG_0001.jpg'])
})

test('pictures that the diary has saved itself do not count as an album to choose from', async ({
  person,
  diary,
}) => {
  await person.taps('Statistical')
  await person.taps('More')
  await person.taps('Save current page to Photos')
  await person.sees('Save success')
  expect(await readdir(join(diary.home, 'album'))).toHaveLength(1)
  await person.goesHome()
  await person.taps('Add diary')
  await person.addsPhotos('Album', await createSolidColourPhoto())
  await person.page.getByRole('button', { name: 'Delete' }).waitFor()

  await person.taps('Save')
  const card = person.page.locator('article').first()
  await card.getByRole('button', { name: 'More' }).click()
  await person.page.getByRole('button', { name: 'Save files' }).click()
  await person.taps('GotIt')
  expect(await readdir(join(diary.home, 'album'))).toHaveLength(2)
  await person.taps('Add diary')
  await person.addsPhotos('Album', await createSolidColourPhoto())
  await person.page.getByRole('button', { name: 'Delete' }).waitFor()
})
