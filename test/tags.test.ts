import { expect } from 'vitest'
import { test } from './journey.ts'

test('a tag that is made in the drawer leads to its entries, and a mode to its list', async ({ person }) => {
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

test('Back folds the calendar, leads from list to list, and only then leaves', async ({ person }) => {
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
  // An entry that was written meanwhile closes first.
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

  // Folded by hand, it leaves nothing to go back from. On its way the calendar hears no tap.
  await person.seesAllAtRest()
  await title(day).click()
  await unfolded.waitFor()
  await person.seesAllAtRest()
  await unfolded.click()
  await title(day).waitFor()
  await expect.poll(() => page.evaluate(() => history.state)).toBeNull()
  await person.goesBack()
  await expect.poll(() => page.url()).toBe('about:blank')
})
