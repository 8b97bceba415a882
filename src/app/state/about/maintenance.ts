import { core } from '#app/bridge/core.ts'
import { PageMemory } from '#app/bridge/page_memory.ts'
import { coreAnswer } from '#app/state/core_answer.ts'

/** How much room the diary takes, measured anew for each visit. */
export const storageUseProvider = coreAnswer('storageUseProvider', [], () => core.storage.measure())

/** Files that nothing needs any more. */
export const orphanFileDiagnosisProvider = coreAnswer('orphanFileDiagnosisProvider', [], () =>
  core.storage.unusedFiles(PageMemory.all()),
)

export const errorLogsProvider = coreAnswer('errorLogsProvider', [], () => core.errors.logs())
