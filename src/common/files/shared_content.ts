import type { ChosenFile } from '#common/files/chosen_file.ts'

/** What somebody has sent into the diary from another program. */
export interface SharedContent {
  /** Changes with whatever comes. */
  readonly id: number
  readonly text: string
  readonly files: readonly ChosenFile[]
}
