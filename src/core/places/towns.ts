import { Thread } from '#core/jobs/thread.ts'

export interface Town {
  readonly name: string
  readonly region: string
  /** By its two letters. */
  readonly country: string
  /** How far away it is; a degree is some 110 km. */
  readonly degrees: number
}

interface Place {
  readonly latitude: number
  readonly longitude: number
}

/** Several photos are asked for one after the other, and then none for days. */
const rest = 30_000

/** All towns of the world. They are in the memory only while somebody asks. */
export class Towns {
  readonly #thread = new Thread<Place>(new URL('./towns_worker.js', import.meta.url))
  readonly #rest = setTimeout(() => void this.#thread.end(), rest).unref()

  nearest({ latitude, longitude }: Place): Promise<Town> {
    this.#rest.refresh()
    return this.#thread.ask({ latitude, longitude })
  }
}
