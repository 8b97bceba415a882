import { sep } from 'node:path'
import type { SyncFile } from '#common/records/sync/remote_file.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import { Thread } from '#core/jobs/thread.ts'

export interface FolderToList {
  readonly dir: string
  readonly except: string
}

/** The files of one folder. `facts` has two numbers for each file name: the size in bytes and the change time in ms. */
export interface FilesInFolder {
  readonly folder: string
  readonly names: readonly string[]
  readonly facts: Float64Array
}

/**
 * Worker threads for listing files that have no work now. If all are busy, a new one is started: a thread can hang on a network
 * drive.
 */
const idleThreads: Thread<FolderToList>[] = []

/** Returns all files below a folder at any depth, except those in the folder `except`. */
export async function listFilesRecursively(root: FolderToList): Promise<SyncFile[]> {
  const thread =
    idleThreads.pop() ?? new Thread<FolderToList>(new URL('./listing_worker.js', import.meta.url))
  const listings = await thread.ask<readonly FilesInFolder[]>(root).finally(() => idleThreads.push(thread))
  const files: SyncFile[] = []
  for (const { folder, names, facts } of listings) {
    await forEachYielding(names.entries(), ([index, name]) => {
      const [size = 0, createTime = 0] = [facts[index * 2], facts[index * 2 + 1]]
      files.push({ path: folder + sep + name, name, size, createTime })
    })
  }
  return files
}
