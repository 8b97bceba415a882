/*
 * Tests both logs together, with real files and a fake clock. An error goes to the error file of
 * its day and then, unless a filter drops it, to the usage log. The usage log records nothing
 * until `init` was called and two more seconds have passed, so the tests that need it advance the
 * clock first.
 */
import { copyFileSync, readFileSync } from 'node:fs'
import { mkdir, readdir, readFile, stat, writeFile } from 'node:fs/promises'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { AppException } from '#common/errors/error_with_reason.ts'
import { setCurrentLanguage } from '#common/texts/language.ts'
import { testFolder } from '#core/files/test_folder.ts'
import { ErrorLog } from './error_log.ts'
import { UsageLog } from './usage_log.ts'

beforeEach(() => {
  // Two seconds before midnight in UTC+8, so advancing by 2000 ms gives exactly 00:00:00 on 6
  // January, and 5000 ms also ends on that day.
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
  const usage = new UsageLog(record)
  return { home, record, usage, reports: new ErrorLog(home, usage) }
}

test('writes one error file for each local day', async () => {
  const { home, reports } = await openReports()
  reports.report(new Error('first'), 'at home')
  reports.report(new AppException('second'))
  vi.advanceTimersByTime(5000)
  reports.reportFatalError({ exception: 'third', stack: '' })

  expect(await readdir(join(home, 'error'))).toEqual(['2024Jan 5.txt', '2024Jan 6.txt'])
  const first = await readFile(join(home, 'error/2024Jan 5.txt'), 'utf8')
  // The second space before `stackTrace` comes from `report`, which starts that line with one.
  expect(first).toContain('│ report exception: Error: first\n│  stackTrace: at home\n└')
  expect(first).toContain('│ report exception: AppException: second\n')
  expect(await readFile(join(home, 'error/2024Jan 6.txt'), 'utf8')).toContain(
    'reportFatalError exception: third',
  )
})

test('starts the usage log after two seconds, and leaves out known harmless errors', async () => {
  const { reports, usage, record } = await openReports()
  usage.init()
  reports.report('too early')
  vi.advanceTimersByTime(2000)

  usage.setCurrentScreen('push /SyncPage')
  reports.report(new Error('first line\n  second line'), 'at a\n  at b')
  // `quill` in the stack is enough, because the filter searches message and stack together.
  reports.report('caught', 'at node_modules/quill/core.js')
  // `UsageLog` drops this one itself, with a pattern that ignores case.
  reports.reportFatalError({ exception: 'Error: Bad state', stack: '' })
  reports.reportFatalError({ exception: 'Error: blank page', stack: 'at c' })

  expect(await readFile(record, 'utf8')).toBe(
    [
      '2024-01-06 00:00:00 screen: push /SyncPage',
      '2024-01-06 00:00:00 error: Error: first line | second line | at a | at b',
      '2024-01-06 00:00:00 fatal: Error: blank page | at c',
      '',
    ].join('\n'),
  )
})

test('limits the size of both files', async () => {
  const { usage, record, reports } = await openReports()
  // Read before the clock moves, because `fullPath` names the file of 6 January two seconds later.
  const errors = reports.fullPath
  for (let n = 0; n < 2000; n++) reports.report('x'.repeat(1000))
  usage.init()
  vi.advanceTimersByTime(2000)
  // Each line takes 1029 bytes, so the file exceeds 262,144 bytes after 255 lines and the next
  // write renames it to `.old`. This happens three times here, and each time the previous `.old`
  // is replaced.
  for (let n = 0; n < 1000; n++) usage.setCurrentScreen('x'.repeat(1000))
  const [day = 0, ...records] = await Promise.all(
    [errors, record, `${record}.old`].map(async (file) => (await stat(file)).size),
  )
  // The size is checked before writing, so the file can exceed 1,048,576 bytes by one entry.
  expect(day).toBeLessThan(1_100_000)
  expect(Math.max(...records)).toBeLessThan(300_000)
})

test('writes neither the user’s text nor names of picked files', async () => {
  const { home, usage, record, reports } = await openReports()
  usage.init()
  vi.advanceTimersByTime(2000)
  // These messages carry private text in different places: in quoted JSON, in one or two quoted
  // paths, and in a bare path after a colon. A match that ended at the first closing quotation
  // mark would leave `s secret.jpg` of the third.
  const broken = [
    () => JSON.parse('{"event":my secret}'),
    () => JSON.parse('my secret'),
    () => readFileSync(join(home, "picked/Ann's secret.jpg")),
    () => copyFileSync(join(home, 'secret 1'), join(home, 'secret 2')),
    () => Promise.reject(new Error(`Input file is missing: ${join(home, 'my secret.jpg')}`)),
  ]
  for (const work of broken) {
    // Turns a synchronous throw into a rejection, so that one `catch` handles both kinds.
    const error = await Promise.resolve()
      .then(work)
      .catch((error) => error)
    reports.report(error, error.stack)
    reports.reportFatalError({ exception: String(error), stack: error.stack })
    reports.log(`It did not work: ${error.message}`)
  }
  const files = await Promise.all([reports.fullPath, record].map((path) => readFile(path, 'utf8')))
  expect(files.join()).not.toContain('secret')
  for (const file of files) {
    // Shows that the reports did arrive and that redaction keeps the useful part. Empty files
    // would pass the check above.
    expect(file).toContain('ENOENT: no such file or directory, copyfile')
    expect(file).toContain('error_log.test.ts')
  }
})

test('throws no error if a report can’t be written', async () => {
  const { home, reports, usage, record } = await openReports()
  usage.init()
  vi.advanceTimersByTime(2000)
  await writeFile(join(home, 'error'), 'a file where the folder should be')
  // A folder at this path makes the append fail, so the usage log has to survive an error of its
  // own too.
  await mkdir(record)
  expect(() => reports.report(new Error('lost'), '', true)).not.toThrow()
})
