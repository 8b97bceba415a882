import { formatBytes } from '#common/files/format_bytes.ts'

/** The pause between two figures: nobody reads faster. */
const pause = 1000

/** How fast files come, all together. */
export class Speed {
  readonly #tell: (text: string) => void
  #bytes = 0
  #since = 0
  /** Takes the last figure back when nothing comes any more, as from a device that is out of reach. */
  #silence: NodeJS.Timeout | undefined
  #isSilent = true

  constructor(tell: (text: string) => void) {
    this.#tell = tell
  }

  note(bytes: number): void {
    const now = performance.now()
    this.#silence ??= setTimeout(() => this.#end(), 2 * pause).unref()
    this.#silence.refresh()
    // Between two syncs, and while the entries are taken over, nothing is asked for. That makes no network slow.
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
