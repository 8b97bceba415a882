import { Thread } from '#core/jobs/thread.ts'

interface Town {
  readonly name: string
  readonly region: string
  /** Country code with two letters. */
  readonly country: string
  /** Distance in degrees. One degree is some 110 km. */
  readonly degrees: number
}

interface Place {
  readonly latitude: number
  readonly longitude: number
}

/**
 * Time in ms without a request after which the thread ends. Several photos are looked up one after the other, and then none for
 * days.
 */
const idleTimeout = 30_000

/** Finds the nearest town in a worker thread. The list of all towns is in memory only while it is needed. */
export class Towns {
  readonly #thread = new Thread<Place>(new URL('./towns_worker.js', import.meta.url))
  readonly #idleTimer = setTimeout(() => void this.#thread.end(), idleTimeout).unref()

  nearest({ latitude, longitude }: Place): Promise<Town> {
    this.#idleTimer.refresh()
    return this.#thread.ask({ latitude, longitude })
  }
}
