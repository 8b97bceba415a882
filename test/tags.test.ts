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
