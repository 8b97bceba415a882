import { readdir, readFile, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { expect } from 'vitest'
import { test } from './end_to_end.ts'

/** A live photo: a picture of a lake, followed by a video of two seconds in the same file. */
const livePhoto = join(import.meta.dirname, 'living.jpg')

test('a live photo plays while it is pressed, and is saved as the original file', async ({
  person,
  diary,
}) => {
  const { page } = person
  await person.taps('Add diary')
  await person.types('By the lake.')
  await person.addsPhotos('Album', livePhoto)
  await person.readsDialog('Live Photos detected')
  await person.taps('Done')
  await person.seesNoMore('Live Photos detected')
  await person.sees('LIVE')
  await person.goesBack()
  await person.sees('By the lake.')

  const onCard = page.getByText('LIVE').locator('xpath=ancestor::button')
  await page.getByRole('textbox').waitFor({ state: 'hidden' })
  await onCard.click()
  const video = page.locator('video')
  const isPlaying = () => video.evaluate((video: HTMLVideoElement) => !video.paused)
  await expect.poll(isPlaying).toBe(true)
  await expect.poll(isPlaying).toBe(false)
  const { width, height } = page.viewportSize() ?? { width: 0, height: 0 }
  await page.mouse.move(width / 2, height / 2)
  await page.mouse.down()
  await expect.poll(isPlaying).toBe(true)
  await page.mouse.up()
  await expect.poll(isPlaying).toBe(false)

  await page.mouse.click(width / 2, height / 2)
  await person.taps('More')
  await person.taps('Save image')
  await person.sees('Save success')
  const album = join(diary.home, 'album')
  const [saved = ''] = await readdir(album)
  expect(await readFile(join(album, saved))).toEqual(await readFile(livePhoto))

  // Simulates a device to which the video of a live photo hasn't been synced yet, and then also not the picture.
  const images = join(diary.home, 'documents/image')
  const lose = async (ending: string) => {
    for (const name of await readdir(images)) if (name.endsWith(ending)) await rm(join(images, name))
  }
  await lose('.mp4')
  await person.taps('More')
  await person.taps('Save image')
  await person.seesNoMore('Fix missing image')
  expect(await readdir(album)).toHaveLength(2)
  await lose('.jpg')
  await person.taps('More')
  await person.taps('Save image')
  await person.sees('Save failed: the file is no longer there')
  expect(await readdir(album)).toHaveLength(2)
})
