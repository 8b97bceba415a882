/** A file that the person has chosen. Its copy lies where the core can read it, for a day at least. */
export interface ChosenFile {
  readonly path: string
  /** As the person knows it. */
  readonly name: string
  readonly size: number
  readonly lastModified: number
  /** Of a film or a recording, in whole seconds. */
  readonly duration?: number
  /** The still picture of a film. */
  readonly thumbnailPath?: string | null
}
