import { statSync } from 'node:fs'
import { readdir, rm } from 'node:fs/promises'
import { join } from 'node:path'
import { PathHelper } from '#core/files/app_folder_paths.ts'
import type { ServiceLocator } from '#core/service_locator.ts'
import { ErrorLog } from './error_log.ts'
import type { ErrorsApi } from './errors_api.ts'
import { UsageLog } from './usage_log.ts'

export function createErrorsApi(locator: ServiceLocator): ErrorsApi {
  const errorLog = locator.get(ErrorLog)
  const usage = locator.get(UsageLog)
  const logs = async () => {
    const folder = await locator.get(PathHelper).localErrorDir()
    const files = (await readdir(folder)).map((name) => {
      const path = join(folder, name)
      return { name, path, stats: statSync(path) }
    })
    // Error files are sorted by their change times, because the dates in their names don't sort as text. Empty files, which a
    // power cut can leave, are omitted.
    return files
      .filter(({ stats }) => stats.size > 0)
      .sort((a, b) => b.stats.mtimeMs - a.stats.mtimeMs)
      .map(({ name, path }) => ({ name, path }))
  }
  return {
    report: ({ exception, stack }, fatal) => errorLog.report(exception, stack, fatal),
    reportFatalError: (details) => errorLog.reportFatalError(details),
    setCurrentScreen: (text) => usage.setCurrentScreen(text),
    logs,
    async deleteLogs() {
      for (const { path } of await logs()) await rm(path, { force: true })
    },
  }
}
