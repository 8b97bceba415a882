import { join } from 'node:path'
import { expect } from 'vitest'
import { test } from './end_to_end.ts'
import { Person } from './person.ts'

const photo = join(import.meta.dirname, '../tools/sample/photos/lake-wide.webp')

async function writesEntry(person: Person, words: string, mood?: string): Promise<void> {
  await person.taps('Add diary')
  await person.page.keyboard.type(words)
  if (mood) for (const name of ['Mood', 'Maple', mood]) await person.taps(name)
  await person.taps('Save')
  await person.page.getByRole('textbox').waitFor({ state: 'hidden' })
}

test('an entry is found by tag and mood, and is restored from the recycle bin with its tag, comment and photo', async ({
  person,
}) => {
  const { page } = person
  const card = page.locator('article', { hasText: 'Rowed across the lake' }).locator('visible=true').last()
  await person.taps('Tags')
  await person.taps('Create tag')
  await person.types('hut')
  await person.presses('Enter')
  await page.getByRole('dialog').getByRole('button', { name: 'hut', exact: true }).click()
  await person.sees('#hut(0)')
  await writesEntry(person, 'Rowed across the lake', 'Happy')
  await writesEntry(person, 'Walked around the lake')
  await person.sees('#hut(2)')

  await person.taps('Search')
  await page.keyboard.type('LAKE')
  await person.presses('Enter')
  await person.sees('Walked around the lake')
  await person.taps('#hut (2)')
  await person.taps('Happy (1)')
  await expect.poll(() => page.locator('article').locator('visible=true').count()).toBe(1)

  await card.getByRole('button', { name: /^Comment/ }).click()
  await page.keyboard.type('So cold!')
  await person.picksFiles('Image', photo)
  await person.taps('Send')
  await person.sees('So cold!')
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  await person.goesBack()

  await person.taps('Photo album')
  await person.taps('Comment Medias')
  await person.taps('Image layout')
  await person.sees('Today')
  // A swipe changes the tab of the album. While the photos still move, a swipe only stops them, so a second one may be needed.
  for (const [tab, from, to] of [
    ['Diary Medias', 60, 350],
    ['Comment Medias', 330, 40],
  ] as const) {
    const turns = async () => {
      await person.drags([from, 300], [to, 300])
      await person.waitsForRest()
      return page.getByRole('tab', { name: tab, selected: true }).isVisible()
    }
    await expect.poll(turns).toBe(true)
  }
  await page.getByRole('button', { name: 'lake-wide.webp' }).click()

  // Wait until the photo has stopped moving, otherwise the tap hits something else.
  await person.waitsForRest()
  await page.mouse.click(195, 400)
  await page.locator('button:not([inert] *)', { hasText: 'View detail' }).click()

  await person.taps('Delete')
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
  // After the deletion, the detail page shows the next entry. Back leads to the album, which no longer contains the photo of
  // the deleted entry.
  await person.taps('Back')
  await page.getByRole('button', { name: 'Close', exact: true }).waitFor({ state: 'detached' })
  await person.taps('Back')
  await person.sees('#hut(1)')

  await person.opensSettings()
  await person.taps('Recycle bin')
  await page.locator('article:not([inert] *)', { hasText: 'across' }).click()
  await person.taps('Restore')
  await page.locator('article:not([inert] *)').waitFor({ state: 'detached' })
  await person.goesHome()
  await person.sees('#hut(2)')
  await person.sees('So cold!')
  await card.getByText('#hut').waitFor()
  await page.getByRole('button', { name: 'lake-wide.webp' }).waitFor()
})

test('an unsent comment and its photo survive a crash of the page', async ({ person, browser, diary }) => {
  const begins = async ({ page }: Person) => {
    const card = page.locator('article', { hasText: 'Lake' }).locator('visible=true').last()
    await card.getByRole('button', { name: /^Comment/ }).click()
  }
  await writesEntry(person, 'Lake')
  await begins(person)
  await person.page.keyboard.type('So cold')
  await person.picksFiles('Image', photo)
  await person.page.getByRole('button', { name: 'lake-wide.webp' }).waitFor()
  const crash = await browser.newCDPSession(person.page)
  void crash.send('Page.crash').catch(() => {})
  await person.page.waitForEvent('crash')

  const next = new Person(await browser.newPage())
  await next.opens(diary)
  await begins(next)
  const field = next.page.locator('textarea')
  expect(await field.inputValue()).toBe('So cold')
  await field.press('End')
  await next.page.keyboard.type(' it was')
  await next.taps('Send')
  await next.sees('So cold it was')
  expect(diary.rows('SELECT name FROM diary_media WHERE comment IS NOT NULL')).toEqual([
    { name: 'lake-wide.webp' },
  ])
  await begins(next)
  expect(await field.inputValue()).toBe('')
})

test('a comment is sent with its photo even if the browser never reports that a later file picker was closed', async ({
  person,
}) => {
  const { page } = person
  await writesEntry(person, 'Lake')
  await page
    .getByRole('button', { name: /^Comment/ })
    .last()
    .click()
  await page.keyboard.type('So cold!')
  await person.picksFiles('Image', photo)
  page.on('filechooser', () => {})
  await person.taps('File')
  await person.taps('Send')
  await person.sees('Comment success')
  await person.reloads()
  await page.getByRole('button', { name: 'lake-wide.webp' }).waitFor()
})
