import { Worker } from 'node:worker_threads'
import type { ErrorReason } from '#common/errors/error_reason.ts'
import { draftMark } from '#core/files/write_whole.ts'
import type { PackedFile } from './archived_file.ts'

/** A file that goes into a folder, under this name unless another one stands there. */
export interface Wanted {
  readonly file: PackedFile
  readonly name: string
}

/** Its name in the folder, and whether that is new there; or why it has none. */
export type Taken = { readonly path: string; readonly isNew: boolean } | { readonly fault: Fault }

export interface Fault {
  readonly message: string
  readonly code?: string
  readonly reason?: ErrorReason
}

export interface Question {
  readonly id: number
  readonly read?: PackedFile
  readonly folder?: string
  readonly wanted?: readonly Wanted[]
}

interface Answer {
  readonly id: number
  readonly answer?: unknown
  readonly fault?: Fault
}

export interface ThreadData {
  /** Its first number is 1 when the person has stopped the import. */
  readonly stop: Int32Array
  readonly draftMark: string
}

export const errorOf = ({ message, ...facts }: Fault): Error => Object.assign(new Error(message), facts)

/** The thread that reads an archive's files. It begins with the first question. */
export class ArchiveThread {
  readonly #data: ThreadData = { stop: new Int32Array(new SharedArrayBuffer(4)), draftMark }
  readonly #asked = new Map<number, { resolve(answer: unknown): void; reject(reason: unknown): void }>()
  #count = 0
  #thread: Worker | undefined

  constructor(signal?: AbortSignal) {
    signal?.addEventListener('abort', () => Atomics.store(this.#data.stop, 0, 1), { once: true })
  }

  read(file: PackedFile): Promise<Uint8Array> {
    return this.#ask({ read: file })
  }

  /** Answers in the order of `wanted`. */
  takeInto(folder: string, wanted: readonly Wanted[]): Promise<readonly Taken[]> {
    return this.#ask({ folder, wanted })
  }

  async close(): Promise<void> {
    await this.#thread?.terminate()
  }

  #ask<Result>(question: Omit<Question, 'id'>): Promise<Result> {
    const id = this.#count++
    this.#thread ??= this.#start()
    this.#thread.postMessage({ id, ...question })
    return new Promise<Result>((resolve, reject) => {
      this.#asked.set(id, { resolve: resolve as (answer: unknown) => void, reject })
    }).finally(() => this.#asked.delete(id))
  }

  #start(): Worker {
    const thread = new Worker(new URL('./archive_worker.js', import.meta.url), { workerData: this.#data })
    thread.on('message', ({ id, answer, fault }: Answer) => {
      const asked = this.#asked.get(id)
      if (fault) asked?.reject(errorOf(fault))
      else asked?.resolve(answer)
    })
    const end = (reason: unknown) => {
      for (const { reject } of this.#asked.values()) reject(reason)
    }
    thread.on('error', end).on('exit', () => end(new Error('The archive was closed')))
    return thread
  }
}
