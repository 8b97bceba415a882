import { formatBytes } from '#common/files/format_bytes.ts'

/** Time in ms between two values, so that the user can read them. */
const pause = 1000

/** Measures the speed of all downloads together. */
export class Speed {
  readonly #tell: (text: string) => void
  #bytes = 0
  #since = 0
  /** Timer that clears the last value when no data arrives any more, for example because the device is unreachable. */
  #silence: NodeJS.Timeout | undefined
  #isSilent = true

  constructor(tell: (text: string) => void) {
    this.#tell = tell
  }

  note(bytes: number): void {
    const now = performance.now()
    this.#silence ??= setTimeout(() => this.#end(), 2 * pause).unref()
    this.#silence.refresh()
    // After a pause, start a new measurement. Nothing is downloaded between two syncs and while the entries are merged. This
    // must not count as a slow network.
    if (this.#isSilent) this.#begin(now)
    else this.#bytes += bytes
    const time = now - this.#since
    if (time < pause) return
    this.#tell(`${formatBytes((this.#bytes * 1000) / time)}/s`)
    this.#begin(now)
  }

  #begin(now: number): void {
    this.#isSilent = false
    this.#bytes = 0
    this.#since = now
  }

  #end(): void {
    this.#isSilent = true
    this.#tell('')
  }
}
