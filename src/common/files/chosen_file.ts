/** What the page knows of a file that the person has chosen. */
export interface ChosenFile {
  readonly path: string
  readonly name: string
  readonly size: number
  readonly lastModified: number
  /** Of a film or a recording, in whole seconds. */
  readonly duration?: number
  /** The still picture of a film. */
  readonly thumbnailPath?: string | null
}
