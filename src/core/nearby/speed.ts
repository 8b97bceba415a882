import { formatBytes } from '#common/files/format_bytes.ts'

/** The pause between two figures: nobody reads faster. */
const pause = 1000

/** How fast files come, all together. */
export class Speed {
  readonly #tell: (text: string) => void
  #bytes = 0
  #since = performance.now()

  constructor(tell: (text: string) => void) {
    this.#tell = tell
  }

  note(bytes: number): void {
    this.#bytes += bytes
    const time = performance.now() - this.#since
    if (time < pause) return
    this.#tell(`${formatBytes((this.#bytes * 1000) / time)}/s`)
    this.#bytes = 0
    this.#since += time
  }
}
