import { mkdtemp, rm, truncate, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import sharp from 'sharp'
import { expect } from 'vitest'
import { createSolidColourPhoto } from './create_solid_colour_photo.ts'
import { test } from './end_to_end.ts'
import { Person } from './person.ts'
import { beginsEntry, crashPage, readStoredPhotos, storedPhotoPaths } from './stored_entries.ts'

const heicPhoto = join(import.meta.dirname, '../src/core/pictures/test_photo.heic')
const livePhoto = join(import.meta.dirname, 'living.jpg')

test('closing the page during an upload asks first, and the next page says once that photos were lost', async ({
  person,
  browser,
  diary,
}) => {
  const { page } = person
  await person.taps('Add diary')
  const isOnItsWay = new Promise((begun) => page.route(/upload/, begun))
  await person.addsPhotos('Album', await createSolidColourPhoto())
  await isOnItsWay
  // Simulates a second browser window that was closed before its chosen photos were uploaded.
  await page.evaluate(() => {
    const [name = '', text] = Object.entries(localStorage).find(([name]) => name.includes('chosen')) ?? []
    localStorage.setItem(`${name}2`, text)
  })
  const question = page.waitForEvent('dialog')
  const closing = page.close({ runBeforeUnload: true })
  await (await question).accept()
  await closing
  const next = new Person(await browser.newPage())
  await next.opens(diary)
  // One message tells the user of the lost photos of both windows.
  await next.readsDialog('The diary was closed before all that you had chosen was in it.')
  await next.taps('GotIt')
  await next.seesNoMore('The diary was closed before')
  await next.reloads()
  await next.taps('Add diary')
})

test('photos belong to the entry as soon as they are chosen, even if the page crashes before they are processed', async ({
  person,
  browser,
  diary,
}) => {
  const { page } = person
  await beginsEntry(person, diary, 'Lake')
  const folder = await mkdtemp(join(tmpdir(), 'photo-'))
  const plain = join(folder, 'plain.jpg')
  await writeFile(plain, (await createSolidColourPhoto()).buffer)
  await person.addsPhotos('Album', [heicPhoto, livePhoto, plain])
  await person.sees('Live Photos detected')
  await crashPage(page)
  const next = new Person(await browser.newPage())
  await next.opens(diary)
  const isThere = () =>
    diary
      .rows('SELECT name FROM diary_media WHERE deleted = 0 ORDER BY position')
      .map((row) => Object(row).name)
  await expect.poll(isThere).toEqual(['test_photo.jpg', 'living.jpg', 'plain.jpg'])
  await next.taps('Lake')
  await expect.poll(() => next.page.getByRole('button', { name: 'Delete' }).count()).toBe(3)
  await rm(folder, { recursive: true })
})

test('chosen photos get into the entry even if the core is killed during the upload', async ({
  person,
  diary,
}) => {
  const { page } = person
  const noise = { type: 'gaussian', mean: 128, sigma: 9 } as const
  const large = sharp({ create: { width: 3000, height: 2000, channels: 3, background: '#57a', noise } })
  const buffer = await large.jpeg().toBuffer()
  const photos = Array.from({ length: 6 }, () => ({ name: 'IMG_0001.jpg', mimeType: 'image/jpeg', buffer }))
  await person.taps('Add diary')
  await page.keyboard.type('Lake')
  await person.addsPhotos('Album (mixed text and image)', photos, async () => {
    await diary.stop('SIGKILL')
    // The longer the core is stopped, the later the page notices the new one.
    await person.waits(2000)
    await diary.start()
  })
  // Don't wait for the restart before the tap: while the core is stopped, the progress display of the uploads may cover the
  // page.
  const isBack = diary.stop('SIGKILL').then(() => diary.start())
  await person.taps('Save')
  await isBack
  await page.locator('[contenteditable=true]').waitFor({ state: 'hidden' })
  const [entry] = diary.rows(
    "SELECT event, image_count AS photos FROM vomo_diary_piece WHERE id NOT LIKE 'calvorin%'",
  )
  expect(entry).toMatchObject({ event: expect.stringContaining('media-group'), photos: 6 })
  const files = await readStoredPhotos(diary, storedPhotoPaths(diary))
  expect(files.map((file) => file.equals(buffer))).toEqual(photos.map(() => true))
})

test('a photo whose file shrinks during the upload is rejected', async ({ person, diary }) => {
  const file = join(diary.home, 'IMG_0001.jpg')
  const noise = { type: 'gaussian', mean: 128, sigma: 60 } as const
  const large = sharp({ create: { width: 2000, height: 2000, channels: 3, background: '#57a', noise } })
  await large.jpeg().toFile(file)
  await person.taps('Add diary')
  await person.page.route(/upload/, async (route) => {
    await truncate(file, 300_000)
    await route.continue()
  })
  await person.addsPhotos('Album (mixed text and image)', file)
  await person.sees('the file is no longer there')
  expect(storedPhotoPaths(diary)).toEqual([])
})

test('photos that are added to a long entry are visible above the on-screen keyboard', async ({ person }) => {
  const { page } = person
  const wide = await createSolidColourPhoto('#57a', { width: 900, height: 600 })
  await page.setViewportSize({ width: 390, height: 440 })
  await person.taps('Add diary')
  await page.keyboard.type('Rain\n'.repeat(20))
  const isSeen = async (photos: string) => {
    const box = await page.locator(photos).boundingBox()
    return box !== null && box.y + box.height <= 440
  }
  await person.addsPhotos('Album (mixed text and image)', wide)
  await expect.poll(() => isSeen('[contenteditable] img')).toBe(true)
  await person.addsPhotos('Album', wide)
  await expect.poll(() => isSeen('img[alt]:not([contenteditable] *, article *)')).toBe(true)
})

test('an entry that consists only of a photo can be saved while the photo is still being uploaded', async ({
  person,
  diary,
}) => {
  await person.taps('Add diary')
  // The page itself taps Save when the upload begins, because a dialog soon covers the button.
  await person.page.evaluate(() => {
    const { send } = XMLHttpRequest.prototype
    XMLHttpRequest.prototype.send = function (body) {
      send.call(this, body)
      setTimeout(() => document.querySelector<HTMLElement>('[aria-label="Save"]')?.click())
    }
  })
  await person.addsPhotos('Album', await createSolidColourPhoto())
  await person.page.getByRole('button', { name: 'Sidebar' }).waitFor()
  expect(storedPhotoPaths(diary)).toHaveLength(1)
})
