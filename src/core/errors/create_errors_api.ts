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
    // Each is named after its day.
    const names = (await readdir(folder)).sort().reverse()
    return names.map((name) => ({ name, path: join(folder, name) }))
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
