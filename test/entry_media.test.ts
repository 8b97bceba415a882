import { existsSync } from 'node:fs'
import { join } from 'node:path'
import { expect, onTestFinished } from 'vitest'
import { addEntries } from './add_entries.ts'
import { createSolidColourPhoto } from './create_solid_colour_photo.ts'
import { test as journey } from './end_to_end.ts'
import { FakeWebsites } from './fake_websites.ts'
import type { RunningDiary } from './running_diary.ts'

const videoFile = join(import.meta.dirname, '../tools/sample/photos/rain.webm')
const livePhoto = join(import.meta.dirname, 'living.jpg')

const names = join(import.meta.dirname, 'local_names.cjs')

/** In these tests, the core finds the fake websites on this computer by their host names. */
const test = journey.extend({ settings: { env: { NODE_OPTIONS: `--require ${names}` } } })

interface Stored {
  readonly id: string
  readonly event: string
  readonly location: string
  readonly extra: string
  readonly medias: number
}

/** Returns the only entry that the test has written, with the types of those media files that exist on the disk. */
function storedEntry(diary: RunningDiary) {
  const [entry] = diary.rows<Stored>(
    `SELECT id, event, location, extra, image_count AS medias FROM vomo_diary_piece WHERE id NOT LIKE 'calvorin%'`,
  )
  if (!entry) throw new Error('Nothing was written')
  const medias = diary.rows<{ path: string; kind: number }>(
    'SELECT path, media_type AS kind FROM diary_media WHERE diary = ? AND deleted = 0 ORDER BY media_type',
    entry.id,
  )
  const isThere = ({ path }: { path: string }) => existsSync(join(diary.home, 'documents/image', path))
  return { ...entry, kinds: medias.filter(isThere).map(({ kind }) => kind) }
}

test('an entry keeps its photos, link card, recording, video and place after a restart, and each can be removed', async ({
  person,
  diary,
}) => {
  const { page } = person
  const web = await FakeWebsites.start()
  onTestFinished(() => web.close())
  await page.context().grantPermissions(['microphone'])
  await person.taps('Add diary')
  await page.keyboard.type('The whole day.')
  await person.addsPhotos('Album (mixed text and image)', [
    await createSolidColourPhoto('#123'),
    await createSolidColourPhoto('#f70'),
  ])
  const group = page.locator('[contenteditable] img')
  await group.nth(1).waitFor()
  await person.taps('Rich text')
  await person.taps('Super link')
  await person.types(web.address('/pears', 'kitchen.test'), 'Link address')
  await person.taps('Fetch link info')
  await expect
    .poll(() => page.getByRole('textbox', { name: 'Link title' }).inputValue())
    .toBe('Pears baked with ginger')
  await person.taps('Add')
  const card = page.getByRole('button', { name: 'Pears baked with ginger' })
  await card.waitFor()
  await person.taps('Video')
  await person.picksFiles('Video', videoFile)
  await person.taps('Record')
  await person.taps('Tap to start recording')
  await person.sees('00:02')
  await person.taps('Tap to stop recording')
  await person.taps('Location')
  await person.taps('GotIt')
  await person.types('Hollin Hut', 'Search location / add address')
  await person.presses('Enter')
  await person.taps('Hollin Hut')
  const tiles = page.getByRole('button', { name: 'Delete', exact: true })
  await expect.poll(() => tiles.count()).toBe(3)
  await person.taps('Save')
  await page.locator('[contenteditable=true]').waitFor({ state: 'hidden' })
  expect(storedEntry(diary)).toMatchObject({ location: 'Hollin Hut', medias: 4, kinds: [0, 0, 1, 2] })

  await diary.stop()
  await diary.start()
  await person.reloads()
  await person.taps('The whole day.')
  await group.nth(1).waitFor()
  await person.sees('Hollin Hut')
  await page.getByRole('button', { name: 'rain.webm' }).last().click()
  const playbackTime = () => page.locator('video').evaluate((video: HTMLVideoElement) => video.currentTime)
  await person.taps('Play')
  await expect.poll(playbackTime).toBeGreaterThan(0)
  await person.goesBack()
  await page.getByRole('button', { name: '.wav' }).last().click()
  await person.taps('Preview')
  await person.taps('Play')
  const player = page.getByRole('slider', { name: 'Playback position' })
  await expect.poll(() => player.inputValue().then(Number)).toBeGreaterThan(0.5)
  await person.goesBack()
  await player.waitFor({ state: 'hidden' })

  // Removes the video and the sound, which the user must confirm, and then the link.
  for (const left of [2, 1]) {
    await tiles.last().click()
    await page.getByRole('dialog').getByRole('button', { name: 'Delete', exact: true }).click()
    await expect.poll(() => tiles.count()).toBe(left)
  }
  await tiles.click()
  await card.waitFor({ state: 'hidden' })
  await person.taps('Clear')
  await group.first().click()
  await page.getByRole('button', { name: 'Remove', exact: true }).first().click()
  await page.getByRole('dialog').getByRole('button', { name: 'Remove', exact: true }).last().click()
  await person.taps('Confirm')
  await expect.poll(() => group.count()).toBe(1)
  await person.taps('Save')
  await page.locator('[contenteditable=true]').waitFor({ state: 'hidden' })
  const { event, ...left } = storedEntry(diary)
  expect(left).toMatchObject({ location: '', extra: '', medias: 1, kinds: [0] })
  expect(event).not.toContain('super-link')
})

test('confirming the sheet of a media group keeps files that were added to the entry meanwhile', async ({
  person,
  diary,
}) => {
  const { page } = person
  await person.taps('Add diary')
  await person.addsPhotos('Album (mixed text and image)', [
    await createSolidColourPhoto('#123'),
    await createSolidColourPhoto('#f70'),
  ])
  const group = page.locator('[contenteditable] img')
  await group.nth(1).waitFor()
  // The video is already uploaded, but the upload of its thumbnail is held back.
  let releaseUpload = () => {}
  await page.route(/name=thumbnail/, async (route) => {
    await new Promise<void>((free) => {
      releaseUpload = free
    })
    await route.continue()
  })
  const isHeld = page.waitForRequest(/name=thumbnail/)
  await person.taps('Video')
  await person.picksFiles('Video', videoFile)
  await isHeld
  await group.first().click()
  await person.sees('Edit media group')
  releaseUpload()
  await expect.poll(() => page.getByRole('button', { name: 'rain.webm' }).count()).toBe(1)
  await person.taps('Confirm')
  await person.taps('Save')
  await page.locator('[contenteditable=true]').waitFor({ state: 'hidden' })
  expect(storedEntry(diary)).toMatchObject({ medias: 3, kinds: [0, 0, 1] })
})

test('confirming a media group while a live photo is uploaded closes the group, not the question about live photos', async ({
  person,
  diary,
}) => {
  const { page } = person
  await person.taps('Add diary')
  await person.addsPhotos('Album (mixed text and image)', await createSolidColourPhoto('#123'))
  await page.locator('[contenteditable] img').click()
  await page.getByRole('button', { name: /^Add/ }).click()
  await person.picksFiles('Image', livePhoto)
  // The progress display of a large upload would soon cover the button, so the test clicks it by script, without waiting.
  await page.getByText('Confirm', { exact: true }).dispatchEvent('click')
  await person.readsDialog('Live Photos detected')
  await person.seesNoMore('Edit media group')
  await person.taps('Done')
  await person.taps('Save')
  await page.locator('[contenteditable=true]').waitFor({ state: 'hidden' })
  expect(storedEntry(diary)).toMatchObject({ medias: 2, kinds: [0, 4] })
})

test('dragging a photo past the edge does not scroll the others away', async ({ person }) => {
  const { page } = person
  await person.taps('Add diary')
  await person.addsPhotos(
    'Album',
    await Promise.all(['#123', '#f70', '#7bd'].map((colour) => createSolidColourPhoto(colour))),
  )
  // The sheet for the order of photos only shows those that were added to the entry before it opens.
  await expect.poll(() => page.getByRole('button', { name: 'Delete', exact: true }).count()).toBe(3)
  await person.taps('Change the order')
  const tiles = page.getByRole('dialog').locator('img')
  await expect.poll(() => tiles.count()).toBe(3)
  const columns = () =>
    tiles.evaluateAll((all) =>
      all.map((tile) => {
        const { x, bottom } = tile.getBoundingClientRect()
        return bottom > 0 && Math.floor(x / 100)
      }),
    )
  await person.waitsForRest()
  const { x = 0, y = 0 } = (await tiles.first().boundingBox()) ?? {}
  await page.mouse.move(x + 50, y + 50)
  await page.mouse.down()
  await page.mouse.move(380, y + 50, { steps: 12 })
  await person.waitsForRest()
  await expect(columns()).resolves.toEqual([2, 0, 1])
  await page.mouse.move(x + 50, 800, { steps: 12 })
  await person.waitsForRest()
  await expect(columns()).resolves.toEqual([0, 1, 2])
  await page.mouse.up()
})

test('a web picture that failed to load is requested again when the device is online', async ({ person }) => {
  const { page } = person
  let asked = 0
  const web = await FakeWebsites.start({
    '/a.jpg': (_, answer) => {
      asked++
      answer.writeHead(503).end()
    },
  })
  onTestFinished(() => web.close())
  await person.taps('Add diary')
  await person.taps('Album')
  await person.taps('Link')
  await person.types(web.address('/a.jpg'))
  await person.taps('Done')
  await page.getByRole('img', { name: 'Load failed' }).waitFor()
  await person.waits(500)
  const before = asked
  expect(before).toBeLessThan(4)
  await page.evaluate(() => dispatchEvent(new Event('online')))
  await expect.poll(() => asked).toBeGreaterThan(before)
})

test('an entry is shown although the link of its video is invalid', async ({ diary, person }) => {
  await addEntries(diary, [{ id: 'brook', words: 'The brook', photos: ['http://256.0.0.1/brook.mp4'] }])
  await person.reloads()
  await person.sees('The brook')
})

test('a website that does not respond delays neither stored photos nor those of other websites', async ({
  diary,
  person,
}) => {
  const web = await FakeWebsites.start()
  onTestFinished(() => web.close())
  const pear = web.address('/pear.png', 'kitchen.test')
  const slow = (count: number) =>
    Array.from({ length: count }, (_, at) => web.address(`/silent?${count}${at}`))
  await addEntries(diary, [
    { id: 'lake', words: 'The lake', photos: [...slow(8), '#07f'] },
    { id: 'hill', words: 'The hill', photos: [...slow(7), pear] },
  ])
  await person.reloads()
  // The core gives up a website after a minute. The other photos must be there before.
  const isShown = (photo: string) =>
    expect
      .poll(() => person.page.locator(photo).evaluate((image: HTMLImageElement) => image.naturalWidth), {
        timeout: 30_000,
      })
      .toBeGreaterThan(0)
  await isShown('img[src*="lake8.jpg"]')
  await isShown('img[src*="pear.png"]')

  await person.page.locator('article', { hasText: 'The lake' }).locator('img').first().click({ force: true })
  for (let turns = 0; turns < 8; turns++) {
    await person.waits(300)
    await person.presses('ArrowRight')
  }
  await isShown('.pswp__img:not(.pswp__img--placeholder)[src*="lake8.jpg"]')
})
