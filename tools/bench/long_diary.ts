import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type { BrowserContext } from 'playwright-core'
import { startClockAt } from '#common/time/clock.ts'
import { openBrowser, phoneOptions } from '../../test/person.ts'
import { RunningDiary } from '../../test/running_diary.ts'
import { makeSampleDiary } from '../make_sample_diary.ts'

/** Start time of the diary's clock in benchmarks. In January, the question about the annual report would cover the page. */
const day = '2026-10-24T21:36:00+08:00'

/** Runs `use` with a diary of this many entries, in a real browser that acts as a phone. */
export async function withLongDiary(
  count: number,
  use: (diary: RunningDiary, context: BrowserContext) => Promise<void>,
): Promise<void> {
  // The last day of the sample entries must be today in the phone's time zone too.
  process.env.TZ = phoneOptions.timezoneId
  startClockAt(day)
  const home = await mkdtemp(join(tmpdir(), 'diary-'))
  await makeSampleDiary(home, { count })
  const diary = await RunningDiary.start({ home, now: day })
  const browser = await openBrowser()
  const context = await browser.newContext({ ...phoneOptions, locale: 'en-GB' })
  try {
    await use(diary, context)
  } finally {
    await context.close()
    await browser.close()
    await diary.remove()
    await rm(home, { recursive: true, force: true, maxRetries: 5 })
  }
}
