import { expect } from 'vitest'
import { test } from './end_to_end.ts'
import type { Person } from './person.ts'
import type { RunningDiary } from './running_diary.ts'

/** Returns the names of the templates on the page, in their order. */
const templateNames = ({ page }: Person) =>
  page
    .locator('[aria-label$=", More"]')
    .evaluateAll((buttons) => buttons.map((button) => button.ariaLabel?.replace(', More', '')))

/** Returns the stored body of the latest entry. */
function latestBody(diary: RunningDiary): unknown[] {
  const [latest] = diary.rows<{ event: string }>(
    'SELECT event FROM vomo_diary_piece ORDER BY create_time DESC',
  )
  return JSON.parse(latest?.event ?? '')
}

test('a template can be created, moved, copied as text, deleted and imported again', async ({
  person,
  browser,
}) => {
  const { page } = person
  await browser.grantPermissions(['clipboard-read', 'clipboard-write'])
  await person.taps('Sidebar')
  await person.taps('Templates')
  await person.taps('Add')
  await person.types('  Three good things ', 'Input title')
  await person.taps('Save')
  await person.sees('Title or template is empty')
  await person.types('1. bread', 'Input template')
  // Simulates a browser that discards the page while the user is in another app.
  page.on('dialog', (question) => void question.accept())
  await person.reloads()
  await person.taps('Sidebar')
  await person.taps('Templates')
  await person.taps('Add')
  await person.taps('Save')
  await expect.poll(() => templateNames(person)).toContain('Three good things')
  const [first, second, ...others] = await templateNames(person)
  expect(first).toBe('Three good things')

  const [from, to] = await Promise.all(
    [first, second].map((name) => page.getByRole('button', { name, exact: true }).last().boundingBox()),
  )
  if (!from || !to) throw new Error('Both are in sight')
  const touch = await page.context().newCDPSession(page)
  const at = (y: number) => [{ x: 120, y }]
  await touch.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints: at(from.y + 20) })
  await person.waits(300)
  for (const y of [from.y + 30, from.y + 60, to.y + 30]) {
    await touch.send('Input.dispatchTouchEvent', { type: 'touchMove', touchPoints: at(y) })
    await person.waits(50)
  }
  await touch.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] })
  await expect.poll(() => templateNames(person)).toEqual([second, first, ...others])
  // For a moment after the user has dropped a row, clicks are ignored.
  await person.waits(100)

  await person.taps('Three good things, More')
  await person.taps('Share(Copy)')
  await person.sees('Copy success')
  await person.taps('Three good things, More')
  await person.taps('Delete')
  await person.taps('Confirm')
  await expect.poll(() => templateNames(person)).toEqual([second, ...others])

  await person.taps('Add')
  await person.taps('Paste')
  await person.sees('Import succeeded')
  await person.taps('Save')
  await expect.poll(() => templateNames(person)).toEqual(['Three good things', second, ...others])
  await person.taps('Three good things')
  await person.sees('1. bread')
})

test('a template and a divider are inserted at the cursor', async ({ person, diary }) => {
  const { page } = person
  await person.taps('Add diary')
  await page.keyboard.type('Before, after')
  for (let step = 0; step < 'after'.length; step++) await person.presses('ArrowLeft')
  await person.taps('Templates')
  await person.taps('Song medley')
  await page.keyboard.type('!')
  await person.taps('Rich text')
  await person.taps('Divider')
  await person.types('* * *', 'Custom divider content')
  await person.taps('Done')
  await page.getByLabel('Custom divider content').waitFor({ state: 'detached' })
  await page.keyboard.type('End')
  await person.taps('Save')
  await page.getByRole('textbox').waitFor({ state: 'detached' })
  const body = latestBody(diary)
  expect(body.slice(0, 2)).toEqual([
    { insert: 'Before, ' },
    { insert: 'Song title', attributes: { underline: true, bold: true } },
  ])
  expect(body.slice(-3)).toEqual([
    { insert: '!\n' },
    { insert: { divider: '* * *' } },
    { insert: '\nEnd\nafter\n' },
  ])
})
