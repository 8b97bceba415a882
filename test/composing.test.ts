import { expect } from 'vitest'
import { createSolidColourPhoto } from './create_solid_colour_photo.ts'
import { test } from './end_to_end.ts'
import { formattedLine, storedBody } from './stored_entries.ts'

test('saves Chinese text while it is being composed, without interrupting the composition', async ({
  person,
  diary,
}) => {
  await person.taps('Add diary')
  await person.taps('Rich text')
  await person.taps('Heading 1')
  for (const letters of ['n', 'ni', 'niha', 'nihao']) await person.composes(letters)
  await expect.poll(() => storedBody(diary)).toEqual(formattedLine('nihao', { header: 1 }))
  await person.composes('nihaoma')
  await person.page.keyboard.insertText('你好吗')
  await expect.poll(() => storedBody(diary)).toEqual(formattedLine('你好吗', { header: 1 }))
})

test('one undo removes composed text and restores the text that it replaced', async ({ person, diary }) => {
  await person.taps('Add diary')
  await person.page.keyboard.type('rain')
  await person.presses('Control+a')
  await person.composes('ni')
  // Wait, because the editor undoes changes separately only if they are more than a second apart.
  await person.waits(1200)
  await person.page.keyboard.insertText('你')
  await expect.poll(() => storedBody(diary)).toEqual([{ insert: '你\n' }])
  await person.presses('Control+z')
  await expect.poll(() => storedBody(diary)).toEqual([{ insert: 'rain\n' }])
})

test('a line break during a composition loses no text', async ({ person, diary }) => {
  await person.taps('Add diary')
  await person.composes('ni')
  await person.presses('Enter')
  await person.page.keyboard.type('tail words')
  await expect.poll(() => storedBody(diary)).toEqual([{ insert: 'ni\ntail words\n' }])
})

test('a photo that arrives during typing does not split a word, not even one that is being composed', async ({
  person,
  diary,
}) => {
  const { page } = person
  const photos = page.locator('[contenteditable=true] img')
  /** Adds a photo to the entry. It appears there after `first` has run, and before `second` runs. */
  const addsPhotoBetween = async (first: () => Promise<unknown>, second: () => Promise<unknown>) => {
    const known = await photos.count()
    await person.addsPhotos('Album (mixed text and image)', await createSolidColourPhoto(), first)
    await photos.nth(known).waitFor()
    await second()
  }
  await person.taps('Add diary')
  await page.keyboard.type('The la')
  await person.presses('ArrowLeft')
  await person.presses('ArrowRight')
  await addsPhotoBetween(
    () => page.keyboard.type('k'),
    () => page.keyboard.type('e at dusk'),
  )
  const group = { insert: { 'media-group': expect.any(String) } }
  await expect
    .poll(() => storedBody(diary))
    .toEqual([{ insert: 'The lake at dusk\n' }, group, { insert: '\n' }])
  await page.keyboard.type('\n')
  await addsPhotoBetween(
    () => person.composes('niha'),
    async () => {
      await person.composes('nihaoma')
      await page.keyboard.insertText('你好吗')
    },
  )
  await expect
    .poll(() => storedBody(diary))
    .toEqual([{ insert: 'The lake at dusk\n你好吗\n' }, group, { insert: '\n' }, group, { insert: '\n' }])
})
