export interface FilesApi {
  /** The folders in a folder, for the folder chooser; without a path, those of the person's home folder. */
  listFolders(path?: string): Promise<FolderListing>
  /** Copies media of the diary into a folder that the person chose. */
  saveMedia(folder: string, media: readonly SavedMedia[]): Promise<SaveResult>
  /** Copies pictures and videos into the album. */
  saveToAlbum(paths: readonly string[]): Promise<SaveResult>
  /** Puts a picture that the page has made into the album, and leaves none behind. Answers where it lies there. */
  moveToAlbum(path: string): Promise<string>
  /** Opens a file with the system's own program for it. An empty path opens nothing. */
  openWithSystem(path: string): Promise<void>
}

export interface FolderListing {
  readonly name: string
  readonly path: string
  /** Null at the top. */
  readonly parent: string | null
  readonly folders: readonly { readonly name: string; readonly path: string }[]
  /** False when the system doesn't let the diary look inside. */
  readonly readable: boolean
}

export interface SavedMedia {
  /** As it is stored in the diary. */
  readonly path: string
  /** The name to give the file; empty takes the one it has. */
  readonly name: string
}

export interface SaveResult {
  /** The files that were written. */
  readonly saved: readonly string[]
  /** Media that live on the web and were left there. */
  readonly webLinks: readonly string[]
  /** Media whose file is not on this device. */
  readonly missing: readonly string[]
}
