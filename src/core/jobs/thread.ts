import { Worker } from 'node:worker_threads'
import type { ErrorReason } from '#common/errors/error_reason.ts'

/** An error in the form in which a worker thread sends it. An `Error` object would lose its additional fields on the way. */
export interface SerializedError {
  readonly message: string
  readonly code?: string
  readonly reason?: ErrorReason
}

export const deserializeError = ({ message, ...facts }: SerializedError): Error =>
  Object.assign(new Error(message), facts)

interface PendingQuestion {
  resolve(answer: unknown): void
  reject(reason: unknown): void
}

interface Answer {
  readonly id: number
  readonly answer?: unknown
  readonly fault?: SerializedError
}

/** A worker thread that answers questions. Its file must call `serveThread`. */
export class Thread<Question> {
  readonly #file: URL
  readonly #data: unknown
  readonly #pending = new Map<number, PendingQuestion>()
  #count = 0
  #worker: Worker | undefined

  constructor(file: URL, data?: unknown) {
    this.#file = file
    this.#data = data
  }

  /** Starts the worker thread ahead of the first question, because starting takes a moment. */
  begin(): void {
    this.#worker ??= this.#start()
  }

  ask<Result>(question: Question): Promise<Result> {
    const id = this.#count++
    this.#worker ??= this.#start()
    this.#worker.postMessage({ id, question })
    return new Promise<unknown>((resolve, reject) => {
      this.#pending.set(id, { resolve, reject })
    }).finally(() => this.#pending.delete(id)) as Promise<Result>
  }

  /** Stops the worker thread. A later question starts it again. */
  async end(): Promise<void> {
    const worker = this.#worker
    this.#rejectPending(new Error('The thread was ended'))
    await worker?.terminate()
  }

  #start(): Worker {
    const worker = new Worker(this.#file, { workerData: this.#data })
    worker.unref()
    worker.on('message', ({ id, answer, fault }: Answer) => {
      const pending = this.#pending.get(id)
      if (fault) pending?.reject(deserializeError(fault))
      else pending?.resolve(answer)
    })
    const end = (reason: unknown) => {
      if (this.#worker === worker) this.#rejectPending(reason)
    }
    worker.on('error', end).on('exit', () => end(new Error('The thread has ended')))
    return worker
  }

  #rejectPending(reason: unknown): void {
    this.#worker = undefined
    for (const { reject } of this.#pending.values()) reject(reason)
  }
}
