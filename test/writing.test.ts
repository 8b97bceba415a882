import { join } from 'node:path'
import Database from 'better-sqlite3'
import { expect } from 'vitest'
import { journey as test } from './journey.ts'
import type { RunningDiary } from './running_diary.ts'

/** What lies in the database beside the entries that every diary begins with. */
function entriesOf(diary: RunningDiary): unknown[] {
  const db = new Database(join(diary.home, 'documents/db.sqlite'), { readonly: true })
  try {
    return db
      .prepare("SELECT event, word_count AS words FROM vomo_diary_piece WHERE id NOT LIKE 'calvorin%'")
      .all()
  } finally {
    db.close()
  }
}

const text = (words: string) => [{ event: JSON.stringify([{ insert: `${words}\n` }]), words: words.length }]

test('what is written is kept when the hand rests, when the page is left, and when the diary is closed', async ({
  person,
  diary,
}) => {
  const { page } = person
  await person.taps('Add diary')
  await page.keyboard.type('Rain')
  await expect.poll(() => entriesOf(diary)).toEqual(text('Rain'))
  await page.keyboard.type(' again')
  await person.taps('Save')
  await page.getByRole('textbox').waitFor({ state: 'hidden' })
  expect(entriesOf(diary)).toEqual(text('Rain again'))

  await person.taps('Add diary')
  await page.keyboard.type('Sun')
  await page.goto('about:blank')
  await expect.poll(() => entriesOf(diary)).toEqual([...text('Rain again'), ...text('Sun')])
})

test('an entry without a word is none', async ({ person, diary }) => {
  await person.taps('Add diary')
  await person.taps('Save')
  await person.sees('Pls input content or add image')
  await person.taps('Back')
  await person.seesNoMore('Record your now event or mood...')
  expect(entriesOf(diary)).toEqual([])
})
