export interface FilesApi {
  /** Returns the subfolders of a folder, for the folder picker. Without a path, those of the user's home folder. */
  listFolders(path?: string): Promise<FolderListing>
  /** Copies media of the diary into a folder that the user has chosen. */
  saveMedia(folder: string, media: readonly MediaToSave[]): Promise<SaveResult>
  /** Copies photos and videos into the device's album. */
  saveToAlbum(paths: readonly string[]): Promise<SaveResult>
  /** Moves an image that the page has created into the device's album. Returns its path there. */
  moveToAlbum(path: string): Promise<string>
  /** Opens a file with the system's default program. An empty path does nothing. */
  openWithSystem(path: string): Promise<void>
}

export interface FolderListing {
  readonly name: string
  readonly path: string
  /** Path of the parent folder, or null if this is the root folder. */
  readonly parent: string | null
  readonly folders: readonly { readonly name: string; readonly path: string }[]
  /** Whether the system lets the app read this folder. */
  readonly readable: boolean
}

export interface MediaToSave {
  /** Path of the media file as it is stored in the database. */
  readonly path: string
  /** File name of the copy. If it is empty, the copy has the same name as the stored file. */
  readonly name: string
}

export interface SaveResult {
  /** Paths of the copies that were written. */
  readonly saved: readonly string[]
  /** Addresses of media that are only links to the web. They aren't downloaded. */
  readonly webLinks: readonly string[]
  /** Stored paths of media whose files aren't on this device. */
  readonly missing: readonly string[]
}
