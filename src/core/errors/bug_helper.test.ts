/*
 * Checks the two places where reports end up: an error file for each day, and a usage record that
 * `BugHelper` reaches through the `FirebaseHelper` it is given. Fake timers set the clock, so
 * dates and waiting times are exact. The other tests cover what the record leaves out, how large
 * it may grow, and that failed writes don't throw.
 */
import { mkdir, readdir, readFile, stat, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { setCurrentLanguage } from '#common/texts/language.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { BugHelper } from './bug_helper.ts'
import { FirebaseHelper } from './firebase_helper.ts'

beforeEach(() => {
  // Two seconds before midnight at UTC+8: 2000 ms later it is exactly 00:00:00 on 6 January. The
  // expected names and times below rest on this.
  vi.useFakeTimers({ now: new Date('2024-01-05T23:59:58+08:00') })
  setCurrentLanguage('en')
})
afterEach(() => {
  vi.useRealTimers()
  setCurrentLanguage('zh')
})

async function openReports() {
  const home = await testFolder()
  const record = join(home, 'usage.txt')
  const usage = new FirebaseHelper(record)
  return { home, record, usage, bugs: new BugHelper(home, usage) }
}

test('each day has its own error file, by the calendar on the wall', async () => {
  const { home, bugs } = await openReports()
  bugs.report(new Error('first'), 'at home')
  bugs.reportAppException('second')
  // Moves the clock to 00:00:03 of the next day, so the third report belongs in a second file.
  vi.advanceTimersByTime(5000)
  bugs.reportFatalError({ exception: 'third', stack: '' })

  expect(await readdir(join(home, 'error'))).toEqual(['2024Jan 5.txt', '2024Jan 6.txt'])
  const first = await readFile(join(home, 'error/2024Jan 5.txt'), 'utf8')
  expect(first).toContain('│ report exception: Error: first\n│  stackTrace: at home\n└')
  expect(first).toContain('│ report exception: AppException: second\n')
  expect(await readFile(join(home, 'error/2024Jan 6.txt'), 'utf8')).toContain(
    'reportFatalError exception: third',
  )
})

test('the usage record begins after the first moments, and leaves out known nuisances', async () => {
  const { bugs, usage, record } = await openReports()
  usage.init()
  // The record has been started, but its first moments aren't over, so this report must not appear
  // in it.
  bugs.report('too early')
  vi.advanceTimersByTime(2000)

  usage.setCurrentScreen('push /SyncPage')
  bugs.report(new Error('first line\n  second line'), 'at a\n  at b')
  // This report, with quill in its stack, and the 'Bad state' one after it are the nuisances that
  // must be missing below.
  bugs.report('caught', 'at node_modules/quill/core.js')
  bugs.reportFatalError({ exception: 'Error: Bad state', stack: '' })
  bugs.reportFatalError({ exception: 'Error: blank page', stack: 'at c' })

  // Compares the whole file, so an extra line would fail too. Line breaks and indentation inside a
  // report turn into ' | ', which keeps each report on one line.
  expect(await readFile(record, 'utf8')).toBe(
    [
      '2024-01-06 00:00:00 screen: push /SyncPage',
      '2024-01-06 00:00:00 error: Error: first line | second line | at a | at b',
      '2024-01-06 00:00:00 fatal: Error: blank page | at c',
      '',
    ].join('\n'),
  )
})

test('the usage record stays small', async () => {
  const { home, usage } = await openReports()
  usage.init()
  vi.advanceTimersByTime(2000)
  // This writes over a million characters, but two files below 300,000 bytes may remain. Older
  // lines therefore have to go.
  for (let n = 0; n < 1000; n++) usage.setCurrentScreen('x'.repeat(1000))
  const sizes = await Promise.all(
    (await readdir(home)).map(async (name) => (await stat(join(home, name))).size),
  )
  expect(sizes).toHaveLength(2)
  expect(Math.max(...sizes)).toBeLessThan(300_000)
})

test('a report that cannot be written harms nobody', async () => {
  const { home, bugs, usage, record } = await openReports()
  usage.init()
  vi.advanceTimersByTime(2000)
  // A file in place of the error folder and a folder in place of the record make both writes fail.
  await writeFile(join(home, 'error'), 'a file where the folder should be')
  await mkdir(record)
  expect(() => bugs.report(new Error('lost'), '', true)).not.toThrow()
})
