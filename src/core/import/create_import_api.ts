/*
 * Forwards the calls of the import API to `ImportJobs`, which is looked up in the locator at each
 * call, not when the API is created.
 */
import type { ServiceLocator } from '#core/service_locator.ts'
import type { ImportApi } from './import_api.ts'
import { ImportJobs } from './import_jobs.ts'

export function createImportApi(locator: ServiceLocator): ImportApi {
  const imports = () => locator.get(ImportJobs)
  return {
    start: (source, path, time) => imports().start(source, path, time),
    log: () => imports().log.shortLog,
    history: () => imports().history(),
  }
}
