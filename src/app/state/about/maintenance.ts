import { core } from '#app/bridge/core.ts'
import { UnsavedWorkStorage } from '#app/bridge/unsaved_work_storage.ts'
import { coreQuery } from '#app/state/core_query.ts'

/** Disk space that the diary uses. It is measured again whenever the page opens. */
export const storageUseProvider = coreQuery('storageUseProvider', [], () => core.storage.measure())

/** Files in the image folder that nothing in the diary needs any more. */
export const orphanFileDiagnosisProvider = coreQuery('orphanFileDiagnosisProvider', [], () =>
  core.storage.unusedFiles(UnsavedWorkStorage.all()),
)

export const errorLogsProvider = coreQuery('errorLogsProvider', [], () => core.errors.logs())
