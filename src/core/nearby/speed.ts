import { formatBytes } from '#common/files/format_bytes.ts'

/** The pause between two figures: nobody reads faster. */
const pause = 1000

/** How fast files come, all together. */
export class Speed {
  readonly #tell: (text: string) => void
  #bytes = 0
  #since = 0
  #last = Number.NEGATIVE_INFINITY

  constructor(tell: (text: string) => void) {
    this.#tell = tell
  }

  note(bytes: number): void {
    const now = performance.now()
    const hasRested = now - this.#last > pause
    this.#last = now
    // Between two syncs, and while the entries are taken over, nothing is asked for. That makes no network slow.
    if (hasRested) this.#begin(now)
    else this.#bytes += bytes
    const time = now - this.#since
    if (time < pause) return
    this.#tell(`${formatBytes((this.#bytes * 1000) / time)}/s`)
    this.#begin(now)
  }

  #begin(now: number): void {
    this.#bytes = 0
    this.#since = now
  }
}
