import { sep } from 'node:path'
import type { SyncFile } from '#common/records/sync/sync_file.ts'
import { forEachYielding } from '#core/jobs/for_each_yielding.ts'
import { Thread } from '#core/jobs/thread.ts'

export interface Question {
  readonly dir: string
  readonly except: string
}

/** The files of one folder: their names, and for each its size and when it came there. */
export interface Listing {
  readonly folder: string
  readonly names: readonly string[]
  readonly facts: Float64Array
}

/** Threads that have answered and wait. A thread that hangs keeps the next from nothing. */
const idle: Thread<Question>[] = []

/** All files in a folder at any depth, but for those in another one. */
export async function listFiles(question: Question): Promise<SyncFile[]> {
  const thread = idle.pop() ?? new Thread<Question>(new URL('./listing_worker.js', import.meta.url))
  const listings = await thread.ask<readonly Listing[]>(question).finally(() => idle.push(thread))
  const files: SyncFile[] = []
  for (const { folder, names, facts } of listings) {
    await forEachYielding(names.entries(), ([index, name]) => {
      const [size = 0, createTime = 0] = [facts[index * 2], facts[index * 2 + 1]]
      files.push({ path: folder + sep + name, name, size, createTime })
    })
  }
  return files
}
