import { Thread } from '#core/jobs/thread.ts'

interface Town {
  readonly name: string
  readonly region: string
  /** Country code with two letters. */
  readonly country: string
  /** Distance to the town in degrees. One degree is some 110 km. */
  readonly degrees: number
}

interface Place {
  readonly latitude: number
  readonly longitude: number
}

/**
 * Time in ms after the last search until the worker thread ends. Often several photos are looked up one after the other, and
 * then none for days.
 */
const idleTimeout = 30_000

/** Finds the nearest town in a worker thread. The list of all towns is in memory only while it is needed. */
export class NearestTownFinder {
  readonly #thread = new Thread<Place>(new URL('./towns_worker.js', import.meta.url))
  #idleTimer: NodeJS.Timeout | undefined

  nearest({ latitude, longitude }: Place): Promise<Town> {
    // The worker thread must not end during a search: a slow phone may need a long time to read the list of towns.
    clearTimeout(this.#idleTimer)
    return this.#thread.ask<Town>({ latitude, longitude }).finally(() => {
      clearTimeout(this.#idleTimer)
      this.#idleTimer = setTimeout(() => void this.#thread.end(), idleTimeout).unref()
    })
  }
}
