import { formatRoundedSize } from '#common/files/format_rounded_size.ts'

/** Time in ms between two updates of the displayed speed, so that the user can read it. */
const updateInterval = 1000

/** Measures the speed of all downloads together. */
export class DownloadSpeedMeter {
  readonly #showSpeed: (text: string) => void
  #bytes = 0
  #since = 0
  /**
   * Timer that clears the displayed speed when no data arrives any more, for example because the other device is unreachable.
   */
  #idleTimer: NodeJS.Timeout | undefined
  #isIdle = true

  constructor(showSpeed: (text: string) => void) {
    this.#showSpeed = showSpeed
  }

  addBytes(bytes: number): void {
    const now = performance.now()
    this.#idleTimer ??= setTimeout(() => this.#clear(), 2 * updateInterval).unref()
    this.#idleTimer.refresh()
    // After a pause, start a new measurement. Nothing is downloaded between two syncs and while the entries are merged, and
    // this must not count as a slow network.
    if (this.#isIdle) this.#restart(now)
    else this.#bytes += bytes
    const time = now - this.#since
    if (time < updateInterval) return
    this.#showSpeed(`${formatRoundedSize((this.#bytes * 1000) / time)}/s`)
    this.#restart(now)
  }

  #restart(now: number): void {
    this.#isIdle = false
    this.#bytes = 0
    this.#since = now
  }

  #clear(): void {
    this.#isIdle = true
    this.#showSpeed('')
  }
}
