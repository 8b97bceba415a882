import { core } from '#app/bridge/core.ts'
import { coreAnswer } from '#app/state/core_answer.ts'

/** How much room the diary takes, measured anew for each visit. */
export const storageUseProvider = coreAnswer('storageUseProvider', [], () => core.storage.measure())

/** Files that no entry has any more. */
export const orphanFileDiagnosisProvider = coreAnswer('orphanFileDiagnosisProvider', [], () =>
  core.storage.unusedFiles(),
)

export const errorLogsProvider = coreAnswer('errorLogsProvider', [], () => core.errors.logs())
