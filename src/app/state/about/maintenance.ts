import { core } from '#app/bridge/core.ts'
import { UnsavedStorage } from '#app/bridge/unsaved_storage.ts'
import { coreQuery } from '#app/state/core_query.ts'

/** How much room the diary takes, measured anew for each visit. */
export const storageUseProvider = coreQuery('storageUseProvider', [], () => core.storage.measure())

/** Files that nothing needs any more. */
export const orphanFileDiagnosisProvider = coreQuery('orphanFileDiagnosisProvider', [], () =>
  core.storage.unusedFiles(UnsavedStorage.all()),
)

export const errorLogsProvider = coreQuery('errorLogsProvider', [], () => core.errors.logs())
