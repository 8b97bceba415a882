/** Folders with the user's own files. Those of `WorkFolder` only contain temporary files, which can be deleted. */
export type KeptFolder = 'image' | 'font' | 'homeBackground'
export type WorkFolder = 'export' | 'import' | 'backup' | 'restore' | 'sync' | 'temporary' | 'cache'

export interface FolderSize {
  /** The folder's name on the disk. */
  readonly name: string
  readonly bytes: number
}

/** Disk space that the app uses on this device. */
export interface StorageUse {
  readonly database: number
  readonly folders: Readonly<Record<KeptFolder | WorkFolder, FolderSize>>
  /** Other files and folders in the same place. */
  readonly others: readonly (FolderSize & { readonly canGo: boolean })[]
  /** A summary in four lines, for support. */
  readonly report: string
}
