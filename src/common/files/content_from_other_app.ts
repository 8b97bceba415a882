import type { ChosenFile } from '#common/files/chosen_file.ts'

/** Text and files that the user has shared with this app from another program. */
export interface ContentFromOtherApp {
  /** Id of the shared content. Each new content has another id. */
  readonly id: string
  readonly text: string
  readonly files: readonly ChosenFile[]
}
