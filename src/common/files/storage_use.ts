/** Folders with the user's own files. Those of `TemporaryFolder` only contain temporary files, which can be deleted. */
export type UserFolder = 'image' | 'font' | 'homeBackground'
export type TemporaryFolder = 'export' | 'import' | 'backup' | 'restore' | 'sync' | 'temporary' | 'cache'

export interface FolderSize {
  /** The folder's name on the disk. */
  readonly name: string
  readonly bytes: number
}

/** Disk space that the app uses on this device. */
export interface StorageUse {
  readonly database: number
  readonly folders: Readonly<Record<UserFolder | TemporaryFolder, FolderSize>>
  /** Other files and folders in the folder `documents`. */
  readonly others: readonly (FolderSize & { readonly isDeletable: boolean })[]
  /** A summary in four lines, for support. */
  readonly report: string
}
