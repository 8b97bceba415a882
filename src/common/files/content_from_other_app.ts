import type { ChosenFile } from '#common/files/chosen_file.ts'

/** Text and files that the user has shared with the app from another program. */
export interface ContentFromOtherApp {
  /** An id that changes with each new content. */
  readonly id: number
  readonly text: string
  readonly files: readonly ChosenFile[]
}
