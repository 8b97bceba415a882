import { existsSync } from 'node:fs'
import { readdir, readFile, truncate, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { expect } from 'vitest'
import { test } from './end_to_end.ts'
import { Person } from './person.ts'

const testNew = test.extend({ settings: { isNew: true } })

testNew('a new diary contains three entries in the user’s language', async ({ diary, browser }) => {
  // Wait until the check of the database has run that follows every start. It mustn't create a database.
  await setTimeout(2500)
  const person = new Person(await browser.newPage())
  await person.opens(diary)
  await person.sees('Try drag down current page')
  const file = join(diary.home, 'documents', 'db.sqlite')
  await expect.poll(() => existsSync(file)).toBe(true)
  await diary.stop()
  const entries = diary.rows('SELECT event FROM vomo_diary_piece')
  expect(entries).toHaveLength(3)
  expect(JSON.stringify(entries)).toContain('Try drag down current page.')
})

test('a database that cannot be repaired is kept as it is, and the user is told where', async ({
  diary,
  browser,
}) => {
  const documents = join(diary.home, 'documents')
  const damaged = 'Dear diary, '.repeat(1000)
  await writeFile(join(documents, 'db.sqlite'), damaged)
  const person = new Person(await browser.newPage())
  await person.opens(diary)
  await person.readsDialog('It can’t be read any more, nor can a copy of it')
  const kept = (await readdir(documents)).filter((name) => name.includes('damaged'))
  expect(kept).toHaveLength(1)
  const [file = ''] = kept.map((name) => join(documents, name))
  await person.sees(file)
  expect(await readFile(file, 'utf8')).toBe(damaged)
  await person.taps('GotIt')
  await person.sees('Try drag down current page')
})

test('an emptied database file is restored from its copy, and the user is told once', async ({
  diary,
  person,
}) => {
  await person.taps('Add diary')
  await person.types('The heron came back')
  await person.goesBack()
  await expect.poll(() => existsSync(join(diary.home, 'support/db.copy.sqlite'))).toBe(true)
  await diary.stop()
  await truncate(join(diary.home, 'documents/db.sqlite'))
  await diary.start()
  await person.reloads()
  await person.readsDialog('Something was wrong with your diary’s file')
  await person.taps('GotIt')
  await person.sees('The heron came back')
  await person.reloads()
  await person.sees('The heron came back')
  await person.seesNoMore('Something was wrong with your diary’s file')
})

testNew(
  'a new diary asks for consent and a few preferences, applies them, and does not ask again',
  async ({ diary, person }) => {
    const { page } = person
    await person.sees('CalvorinDiary privacy notice')
    await person.taps('Privacy Policy')
    await person.sees('are in one folder on this device')
    await person.taps('Back')
    await person.goesBack()
    await person.presses('Escape')
    await page.mouse.click(200, 60)
    await person.sees('CalvorinDiary privacy notice')
    await person.taps('Agree and continue')

    // Taps the second calendar, at a place that the first one doesn't cover.
    await person.sees('Which calendar would you like?')
    await person.waitsForRest()
    await page.mouse.click(200, 560)
    await person.taps('Next')
    await person.taps('Quiet night')
    await person.taps('Warm film')
    await expect.poll(() => page.evaluate(() => document.documentElement.dataset.custom)).toBe('true')
    await person.taps('Next')
    await person.taps('🧩odd bits')
    await person.taps('🚶city walk')
    await person.taps('Next')
    await person.taps('Start writing')
    await page.getByRole('textbox').last().waitFor()
    await page.keyboard.type('Here I begin')
    await person.taps('Save')
    await page.locator('article', { hasText: 'Here I begin' }).waitFor()

    const tags = diary.rows<{ tag: string }>('SELECT tag FROM vomo_diary_tag WHERE deleted = 0')
    const chosen = ['🌿healed', '🎈small luck', '💡bright idea', '🚶city walk']
    expect(
      tags
        .map(({ tag }) => tag)
        .filter((tag) => /[🧩🌿🎈💡🚶]/u.test(tag))
        .sort(),
    ).toEqual(chosen.sort())
    expect(diary.rows("SELECT id FROM vomo_diary_theme WHERE id LIKE 'onboarding%'")).toHaveLength(5)
    const settings = async () => readFile(join(diary.home, 'support/preferences.json'), 'utf8')
    await expect.poll(settings).toMatch(/\\"calendar\\":1,\\"fullCalendar\\":0/)

    await person.reloads()
    await page.locator('article', { hasText: 'Here I begin' }).waitFor()
    await person.waits(1000)
    expect(await page.getByRole('dialog').count()).toBe(0)
    expect(await page.getByText('First steps').count()).toBe(0)
  },
)

testNew(
  'declining the privacy notice closes the diary, and the first steps can be skipped',
  async ({ person }) => {
    await person.taps('Decline and exit')
    await person.sees('The diary is closed')
    await person.reloads()
    await person.taps('Agree and continue')
    await person.taps('Later')
    await person.taps('Add diary')
    await person.page.getByRole('textbox').last().waitFor()
    await person.reloads()
    await person.sees('Try drag down current page')
    await person.waits(1000)
    expect(await person.page.getByText('First steps').count()).toBe(0)
  },
)
