import { existsSync } from 'node:fs'
import { join } from 'node:path'
import Database from 'better-sqlite3'
import { expect } from 'vitest'
import { journey } from './journey.ts'

journey('a new diary begins with three entries, in the language of its person', async ({ diary, person }) => {
  await person.sees('Try drag down current page')
  const file = join(diary.home, 'documents', 'db.sqlite')
  await expect.poll(() => existsSync(file)).toBe(true)
  await diary.stop()
  const db = new Database(file, { readonly: true })
  const bodies = db.prepare('SELECT event FROM vomo_diary_piece').pluck().all()
  db.close()
  expect(bodies).toHaveLength(3)
  expect(bodies.join()).toContain('Try drag down current page.')
})
