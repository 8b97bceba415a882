import { existsSync } from 'node:fs'
import { readFile, rename, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { expect } from 'vitest'
import { test } from './journey.ts'
import { Person } from './person.ts'

test('a new diary begins with three entries, in the language of its person', async ({ diary, browser }) => {
  // It has looked after its file by then, and there must be none yet.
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

test('a diary that cannot be opened is no empty one, and stays as it is', async ({ diary, browser }) => {
  const file = join(diary.home, 'documents', 'db.sqlite')
  const damaged = 'Dear diary, '.repeat(1000)
  await writeFile(file, damaged)
  const person = new Person(await browser.newPage())
  await person.opens(diary)
  await person.sees('Your diary can’t be opened: the file is damaged')
  await person.sees(file)
  expect(await readFile(file, 'utf8')).toBe(damaged)

  await rename(file, `${file}.damaged`)
  await person.taps('Retry')
  await person.sees('Try drag down current page')
})
