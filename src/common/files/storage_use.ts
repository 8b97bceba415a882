/** What belongs to the diary, and what only helps at some work and can go. */
export type KeptFolder = 'image' | 'font' | 'homeBackground'
export type WorkFolder = 'export' | 'import' | 'backup' | 'restore' | 'sync' | 'temporary' | 'cache'

export interface FolderSize {
  /** Of a folder, as it lies on the disk. */
  readonly name: string
  readonly bytes: number
}

/** How much room the diary takes on this device, and for what. */
export interface StorageUse {
  readonly database: number
  readonly folders: Readonly<Record<KeptFolder | WorkFolder, FolderSize>>
  /** What else lies beside them. */
  readonly others: readonly (FolderSize & { readonly canGo: boolean })[]
  /** All of it in four lines, for somebody who helps. */
  readonly report: string
}
