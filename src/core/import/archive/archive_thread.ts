import { draftSuffix } from '#core/files/atomic_files.ts'
import { type SerializedError, Thread } from '#core/jobs/thread.ts'
import type { PackedFile } from './archived_file.ts'

/** A file that goes into a folder, under this name unless another one stands there. */
export interface FileToExtract {
  readonly file: PackedFile
  readonly name: string
}

/** Its name in the folder, and whether that is new there; or why it has none. */
export type Taken = { readonly path: string; readonly isNew: boolean } | { readonly fault: SerializedError }

export interface Question {
  readonly folder: string
  readonly wanted: readonly FileToExtract[]
}

export interface ThreadData {
  /** Its first number is 1 when the person has stopped the import. */
  readonly stop: Int32Array
  readonly draftMark: string
}

/** The thread that takes photos and films out of an archive. */
export class ArchiveThread {
  readonly #thread: Thread<Question>

  constructor(signal?: AbortSignal) {
    const data: ThreadData = { stop: new Int32Array(new SharedArrayBuffer(4)), draftMark: draftSuffix }
    this.#thread = new Thread(new URL('./archive_worker.js', import.meta.url), data)
    signal?.addEventListener('abort', () => Atomics.store(data.stop, 0, 1), { once: true })
  }

  /** Answers in the order of `wanted`. */
  takeInto(folder: string, wanted: readonly FileToExtract[]): Promise<readonly Taken[]> {
    return this.#thread.ask({ folder, wanted })
  }

  close(): Promise<void> {
    return this.#thread.end()
  }
}
