/** A file that the user has chosen. `path` is a copy that the core can read, for a day at least. */
export interface ChosenFile {
  readonly path: string
  /** The file's original name. */
  readonly name: string
  readonly size: number
  readonly lastModified: number
  /** Duration of a video or a recording in whole seconds. */
  readonly duration?: number
  /** Thumbnail of a video. */
  readonly thumbnailPath?: string | null
}
