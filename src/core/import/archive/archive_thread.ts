import { draftSuffix } from '#core/files/atomic_files.ts'
import { type SerializedError, Thread } from '#core/jobs/thread.ts'
import type { PackedContent } from './archived_file.ts'

/** A file to extract from an archive into a folder. It is stored as `name`, unless a different file has this name already. */
export interface FileToExtract {
  readonly file: PackedContent
  readonly name: string
}

/** The result of extracting one file: its name in the folder and whether it is new there, or the error. */
export type ExtractedFile =
  { readonly path: string; readonly isNew: boolean } | { readonly fault: SerializedError }

export interface ExtractRequest {
  readonly folder: string
  readonly wanted: readonly FileToExtract[]
}

export interface ThreadData {
  /** Memory shared with the worker thread. Element 0 becomes 1 when the user stops the import. */
  readonly stop: Int32Array
  readonly draftSuffix: string
}

/** The worker thread that extracts media files from an archive. */
export class ArchiveThread {
  readonly #thread: Thread<ExtractRequest>

  constructor(signal?: AbortSignal) {
    const data: ThreadData = { stop: new Int32Array(new SharedArrayBuffer(4)), draftSuffix }
    this.#thread = new Thread(new URL('./archive_worker.js', import.meta.url), data)
    signal?.addEventListener('abort', () => Atomics.store(data.stop, 0, 1), { once: true })
  }

  /** Extracts files into a folder. Returns the results in the order of `wanted`. */
  extractInto(folder: string, wanted: readonly FileToExtract[]): Promise<readonly ExtractedFile[]> {
    return this.#thread.ask({ folder, wanted })
  }

  close(): Promise<void> {
    return this.#thread.end()
  }
}
