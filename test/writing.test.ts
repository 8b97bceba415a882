import { expect } from 'vitest'
import { createSolidColourPhoto } from './create_solid_colour_photo.ts'
import { test } from './end_to_end.ts'
import {
  beginsEntry,
  readStoredPhotos,
  storedBody,
  storedEntries,
  storedPhotoPaths,
  storedText,
} from './stored_entries.ts'

test('an entry is saved after a pause in typing, when it is closed, and when the page is left', async ({
  person,
  diary,
}) => {
  const { page } = person
  await beginsEntry(person, diary, 'Rain')
  await page.keyboard.type(' again')
  await person.taps('Save')
  await page.getByRole('textbox').waitFor({ state: 'hidden' })
  expect(storedEntries(diary)).toEqual([storedText('Rain again')])

  await person.taps('Add diary')
  await page.keyboard.type('Sun')
  await page.goto('about:blank')
  await expect.poll(() => storedEntries(diary)).toEqual([storedText('Rain again'), storedText('Sun')])
})

test('an empty entry is not saved', async ({ person, diary }) => {
  await person.taps('Add diary')
  await person.taps('Save')
  await person.sees('Pls input content or add image')
  await person.taps('Back')
  await person.seesNoMore('Record your now event or mood...')
  expect(storedEntries(diary)).toEqual([])
})

test('an entry whose text was deleted again leaves no empty card, even if its first line is indented', async ({
  person,
  diary,
}) => {
  const left =
    "SELECT id FROM vomo_diary_piece WHERE id NOT LIKE 'calvorin%' AND deleted_time = 0 AND deleted = 0"
  const writesAndDeletes = async (keyToSelect: string) => {
    await person.taps('Add diary')
    await person.page.keyboard.type('oops')
    await expect.poll(() => diary.rows(left)).toHaveLength(1)
    await person.presses(keyToSelect)
    await person.presses('Backspace')
    await person.taps('Back')
    await person.page.getByRole('textbox').waitFor({ state: 'hidden' })
    expect(diary.rows(left)).toEqual([])
    await expect.poll(() => person.page.locator('article').count()).toBe(3)
  }
  await writesAndDeletes('Control+a')
  await person.opensSettings('Appearance', 'Edit page', 'Indent first paragraph automatically')
  await person.goesHome()
  await writesAndDeletes('Control+Shift+ArrowLeft')
})

test('a photo in a new entry has no blank line above it, even if the first line is indented', async ({
  person,
  diary,
}) => {
  await person.opensSettings('Appearance', 'Edit page', 'Indent first paragraph automatically')
  await person.goesHome()
  await person.taps('Add diary')
  await person.addsPhotos('Album (mixed text and image)', await createSolidColourPhoto())
  const photo = { insert: { 'media-group': expect.any(String) } }
  await expect.poll(() => storedBody(diary)).toEqual([photo, { insert: '\n' }])
})

test('text that is typed while the core is stopped is saved when it is back, and the page stays open until then', async ({
  person,
  diary,
}) => {
  const { page } = person
  await beginsEntry(person, diary, 'Before')
  await page.keyboard.type(', during')
  await diary.stop('SIGKILL')
  await page.keyboard.type(' and after')
  await person.sees('The diary has stopped.')
  const question = page.waitForEvent('dialog')
  const closing = page.close({ runBeforeUnload: true })
  await (await question).dismiss()
  await closing
  await person.taps('Save')
  await person.waits(1000)
  expect(await page.getByRole('textbox').count()).toBe(1)
  await diary.start()
  await expect.poll(() => storedEntries(diary)).toEqual([storedText('Before, during and after')])
})

test('text that is typed into a new entry does not get into another one that was slow to open', async ({
  person,
  diary,
}) => {
  const { page } = person
  await beginsEntry(person, diary, 'Rain')
  await person.taps('Save')
  await page.getByRole('textbox').waitFor({ state: 'hidden' })
  diary.hang()
  await person.taps('Rain')
  await person.waits(500)
  await person.taps('Add diary')
  await page.keyboard.type('Sun')
  diary.wakeUp()
  await person.waits(500)
  await page.keyboard.type(' at last')
  await person.taps('Save')
  await page.getByRole('textbox').waitFor({ state: 'detached' })
  expect(storedEntries(diary)).toEqual([storedText('Rain'), storedText('Sun at last')])
})

test('a character that is typed while the entry closes is saved', async ({ person, diary }) => {
  const { page } = person
  await beginsEntry(person, diary, 'Rain')
  await page.keyboard.type(' again')
  diary.hang()
  await person.taps('Save')
  await page.keyboard.type('!')
  diary.wakeUp()
  await page.getByRole('textbox').waitFor({ state: 'hidden' })
  expect(storedEntries(diary)).toEqual([storedText('Rain again!')])
})

test('an entry with text, photos, mood, weather, rating and tags is stored, and shown again after a restart', async ({
  person,
  diary,
}) => {
  const { page } = person
  await person.taps('Add diary')
  await person.taps('Rich text')
  await person.taps('Heading 1')
  await page.keyboard.type('Last night at the hut\n')
  await person.taps('TODO')
  await page.keyboard.type('lamp\nkey')
  const photos = await Promise.all(
    ['#123', '#f70', '#7bd', '#a52'].map((colour) => createSolidColourPhoto(colour)),
  )
  await person.addsPhotos('Album (mixed text and image)', photos.slice(0, 3))
  await page.locator('[contenteditable] img').nth(2).waitFor()
  await page.keyboard.type('Home tomorrow.')
  await person.addsPhotos('Album', photos.slice(3))

  await person.taps('Mood')
  await person.taps('Maple')
  await person.taps('Happy')
  await person.taps('Weather')
  await person.taps('Snow')
  await person.taps('Rating')
  await person.tapsSlider('Rating', 0.99)
  await person.taps('Done')
  await person.taps('Tag')
  await page.keyboard.type('hut')
  await person.taps('Create')
  await page.keyboard.type('lake')
  await person.taps('Create')
  await person.taps('Done')
  await person.taps('Save')
  await page.locator('[contenteditable=true]').waitFor({ state: 'hidden' })

  const [entry] = diary.rows<{ event: string }>(
    "SELECT * FROM vomo_diary_piece WHERE id NOT LIKE 'calvorin%'",
  )
  expect(entry).toMatchObject({ mood: 'assets/images/o_happy.png', weather: 'snow', star: 5, image_count: 4 })
  const names = storedPhotoPaths(diary)
  expect(await readStoredPhotos(diary, names)).toEqual(photos.map(({ buffer }) => buffer))
  const keys = names.slice(0, 3)
  expect(JSON.parse(entry?.event ?? '')).toEqual([
    { insert: 'Last night at the hut' },
    { insert: '\n', attributes: { header: 1 } },
    { insert: 'lamp' },
    { insert: '\n', attributes: { list: 'unchecked' } },
    { insert: 'key' },
    { insert: '\n', attributes: { list: 'unchecked' } },
    { insert: { 'media-group': expect.stringContaining(JSON.stringify(keys)) } },
    { insert: '\nHome tomorrow.\n' },
  ])

  await diary.stop()
  await diary.start()
  await person.reloads()
  await person.taps('Last night at the hut')
  const shown = page.getByRole('textbox')
  await shown.waitFor()
  expect(await shown.innerText()).toMatch(/Last night at the hut\s+lamp\s+key\s+Home tomorrow\./)
  const areDrawn = (images: Element[]) =>
    images.map((image) => (image as HTMLImageElement).naturalWidth > 0).join(' ')
  await expect.poll(() => shown.locator('img').evaluateAll(areDrawn)).toBe('true true true')
  await expect.poll(() => page.locator('img:visible').evaluateAll(areDrawn)).not.toContain('false')
  for (const words of ['#hut', '#lake']) await person.sees(words)
  expect(await page.getByRole('button', { name: 'Rating' }).getAttribute('aria-pressed')).toBe('true')
})

test('a long text keeps its position when the on-screen keyboard opens and closes', async ({ person }) => {
  const { page } = person
  const keyboard = async (isUp: boolean) => {
    await page.setViewportSize({ width: 390, height: isUp ? 440 : 844 })
    await person.waitsForRest()
  }
  const lines = Array.from({ length: 90 }, (_, line) => `${line}. rain`)
  const top = async (line: number) =>
    Math.round(
      (await page.getByRole('textbox').getByText(`${line}. rain`, { exact: true }).boundingBox())?.y ?? 0,
    )
  await person.taps('Add diary')
  await person.pastes({ 'text/plain': lines.join('\n') })
  await keyboard(true)
  expect(await top(89)).toBeLessThan(440)

  for (let times = 0; times < 3; times++) await person.drags([195, 100], [195, 380], 4)
  await person.waitsForRest()
  const read = await top(40)
  await keyboard(false)
  expect(await top(40)).toBe(read)
  await keyboard(true)
  expect(await top(40)).toBe(read)

  // Taps beside the text, almost at the edge of the screen.
  await page.touchscreen.tap(4, 200)
  await page.keyboard.type('More ')
  await page
    .getByRole('textbox')
    .getByText(/^More \d+\. rain$/)
    .waitFor()
})
