import { expect } from 'vitest'
import { test } from './end_to_end.ts'

test('choosing a new tag lists its entries, and the sidebar lists the untagged ones', async ({ person }) => {
  const { page } = person
  await person.taps('Tags')
  await person.taps('Create tag')
  await person.types('garden/bulbs')
  await person.presses('Enter')
  const row = page.getByRole('dialog').getByRole('button', { name: 'bulbs', exact: true })
  await row.click()
  await person.sees('#bulbs(0)')
  await person.taps('Add diary')
  await page.keyboard.type('Two hundred tulips')
  await person.taps('Save')
  await person.sees('#bulbs(1)')

  await person.taps('Tags')
  await page.getByRole('dialog').getByRole('button', { name: 'garden 0/1' }).click()
  await person.sees('#garden(1)')
  await person.taps('Sidebar')
  await person.taps('Untagged Diary')
  await person.sees('Untagged Diary(3)')
})

test('Back folds the calendar, returns through the lists, and only then leaves the page', async ({
  person,
}) => {
  const { page } = person
  const title = (name: RegExp) => page.locator('header').getByRole('button', { name, expanded: false })
  const day = /^\w+ \d+ \w+$/
  await person.taps('Sidebar')
  await person.taps('All diaries')
  await title(/^All diaries/).waitFor()
  await person.taps('Tags')
  await person.taps('Create tag')
  await person.types('garden')
  await person.presses('Enter')
  await page.getByRole('dialog').getByRole('button', { name: 'garden', exact: true }).click()
  await title(/^#garden/).click()
  const unfolded = page.locator('header').getByRole('button', { expanded: true })
  await unfolded.waitFor()
  // The Back button first closes an entry that was opened after the calendar was unfolded.
  await person.taps('Add diary')
  await page.locator('[contenteditable]:focus').waitFor()
  await person.goesBack()
  await page.locator('[contenteditable]').waitFor({ state: 'detached' })
  await unfolded.waitFor()
  await person.goesBack()
  await title(/^#garden/).waitFor()
  await person.goesBack()
  await title(/^All diaries/).waitFor()
  await person.goesBack()
  await title(day).waitFor()

  // After the user has folded the calendar by a tap, the Back button has nothing to undo. While the calendar folds or unfolds,
  // it ignores taps.
  await person.waitsForRest()
  await title(day).click()
  await unfolded.waitFor()
  await person.waitsForRest()
  await unfolded.click()
  await title(day).waitFor()
  await expect.poll(() => page.evaluate(() => history.state)).toBeNull()
  await person.goesBack()
  await expect.poll(() => page.url()).toBe('about:blank')
})
