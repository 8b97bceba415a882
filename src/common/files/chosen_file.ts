/** A file that the user has picked. `path` leads to a temporary copy that the core can read. */
export interface ChosenFile {
  readonly path: string
  /** Original name of the picked file. */
  readonly name: string
  readonly size: number
  readonly lastModified: number
  /** Duration in whole seconds, if the file is a video or an audio recording. */
  readonly duration?: number
  /** Path of the thumbnail, if the file is a video. */
  readonly thumbnailPath?: string | null
}
