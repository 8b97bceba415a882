import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { Person } from './person.ts'
import type { RunningDiary } from './running_diary.ts'

/** Returns the entries that the test has written, as they are in the database. */
export const storedEntries = (diary: RunningDiary) =>
  diary.rows(
    `SELECT event, word_count AS words FROM vomo_diary_piece
     WHERE id NOT LIKE 'calvorin%' ORDER BY create_time`,
  )

export const storedPhotoPaths = (diary: RunningDiary) =>
  diary.rows<{ path: string }>('SELECT path FROM diary_media ORDER BY position').map(({ path }) => path)

export const readStoredPhotos = (diary: RunningDiary, names: readonly string[]) =>
  Promise.all(names.map((name) => readFile(join(diary.home, 'documents/image', name))))

export const storedText = (words: string) => ({
  event: JSON.stringify([{ insert: `${words}\n` }]),
  words: words.length,
})

/** Makes the page crash, as phones do with pages in the background. */
export async function crashPage(page: Page): Promise<void> {
  const session = await page.context().newCDPSession(page)
  const gone = page.waitForEvent('crash')
  void session.send('Page.crash').catch(() => {})
  await gone
}

/** Begins an entry, and waits until this text is in the database. */
export async function beginsEntry(person: Person, diary: RunningDiary, words: string): Promise<void> {
  await person.taps('Add diary')
  await person.page.keyboard.type(words)
  await expect.poll(() => storedEntries(diary)).toEqual([storedText(words)])
}

/** Returns the stored body of the only entry that the test has written. */
export function storedBody(diary: RunningDiary): unknown {
  const [entry] = diary.rows<{ event: string }>(
    "SELECT event FROM vomo_diary_piece WHERE id NOT LIKE 'calvorin%'",
  )
  return JSON.parse(entry?.event || '[]')
}

export const formattedLine = (text: string, attributes: object) => [
  { insert: text },
  { insert: '\n', attributes },
]
