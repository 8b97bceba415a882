/** Folders with the user's own files. The folders of `TemporaryFolder` only contain temporary files, which can be deleted. */
export type UserFolder = 'image' | 'font' | 'homeBackground'
export type TemporaryFolder = 'export' | 'import' | 'backup' | 'restore' | 'sync' | 'temporary' | 'cache'

export interface FolderSize {
  /** Name of the folder on the disk. */
  readonly name: string
  readonly bytes: number
}

/** Disk space that the app uses on this device, in bytes. */
export interface StorageUse {
  readonly database: number
  readonly folders: Readonly<Record<UserFolder | TemporaryFolder, FolderSize>>
  /** Files and folders in the app's folder `documents` that aren't among `folders`. */
  readonly others: readonly (FolderSize & { readonly isDeletable: boolean })[]
  /** Summary of the used disk space in four lines, for support. */
  readonly report: string
}
