import { Worker } from 'node:worker_threads'

export interface Town {
  readonly name: string
  readonly region: string
  /** By its two letters. */
  readonly country: string
  /** How far away it is; a degree is some 110 km. */
  readonly degrees: number
}

interface Question {
  readonly latitude: number
  readonly longitude: number
}

type Answers = Map<
  number,
  { readonly resolve: (town: Town) => void; readonly reject: (error: Error) => void }
>

/** Several photos are asked for one after the other, and then none for days. */
const rest = 30_000

/** All towns of the world. They are in the memory only while somebody asks. */
export class Towns {
  readonly #answers: Answers = new Map()
  #count = 0
  #worker: Worker | undefined
  #end: ReturnType<typeof setTimeout> | undefined

  nearest({ latitude, longitude }: Question): Promise<Town> {
    const id = this.#count++
    clearTimeout(this.#end)
    this.#worker ??= this.#start()
    return new Promise<Town>((resolve, reject) => {
      this.#answers.set(id, { resolve, reject })
      this.#worker?.postMessage({ id, latitude, longitude })
    }).finally(() => {
      if (this.#answers.size === 0) this.#end = setTimeout(() => this.#stop(), rest).unref()
    })
  }

  #start(): Worker {
    const worker = new Worker(new URL('./towns_worker.js', import.meta.url))
    worker.unref()
    worker.on('message', ({ id, town }) => {
      this.#answers.get(id)?.resolve(town)
      this.#answers.delete(id)
    })
    worker.on('error', (error: Error) => {
      for (const { reject } of this.#answers.values()) reject(error)
      this.#answers.clear()
      this.#worker = undefined
    })
    return worker
  }

  #stop(): void {
    void this.#worker?.terminate()
    this.#worker = undefined
  }
}
