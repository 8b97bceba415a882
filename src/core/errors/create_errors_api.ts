import { statSync } from 'node:fs'
import { readdir, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { PathHelper } from '#core/files/path_helper.ts'
import type { Locator } from '#core/locator.ts'
import { ErrorReports } from './error_reports.ts'
import type { ErrorsApi } from './errors_api.ts'
import { UsageRecord } from './usage_record.ts'

export function createErrorsApi(locator: Locator): ErrorsApi {
  const bugs = locator.get(ErrorReports)
  const usage = locator.get(UsageRecord)
  const logs = async () => {
    const folder = await locator.get(PathHelper).localErrorDir()
    const files = (await readdir(folder)).map((name) => {
      const path = join(folder, name)
      return { name, path, facts: statSync(path) }
    })
    // Their names are days as people write them, which don't sort. A power cut may leave one empty.
    return files
      .filter(({ facts }) => facts.size > 0)
      .sort((a, b) => b.facts.mtimeMs - a.facts.mtimeMs)
      .map(({ name, path }) => ({ name, path }))
  }
  return {
    report: ({ exception, stack }, fatal) => bugs.report(exception, stack, fatal),
    reportFatalError: (details) => bugs.reportFatalError(details),
    setCurrentScreen: (text) => usage.setCurrentScreen(text),
    logs,
    async deleteLogs() {
      for (const { path } of await logs()) await rm(path, { force: true })
    },
  }
}
