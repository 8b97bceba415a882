import type { Locator } from '#core/locator.ts'
import type { ImportApi } from './import_api.ts'
import { Importer } from './importer.ts'

export function createImportApi(locator: Locator): ImportApi {
  const importer = () => locator.get(Importer)
  return {
    start: (source, path, time) => importer().start(source, path, time),
    log: () => importer().log.shortLog,
    history: () => importer().history(),
  }
}
