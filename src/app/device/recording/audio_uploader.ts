import { connectionState } from '#app/bridge/connection.ts'
import { media } from '#app/bridge/media.ts'
import { AppException } from '#common/errors/app_exception.ts'
import { sleep } from '#common/time/sleep.ts'

/** Half a minute of sound: what may wait while the core is away. */
const mostWaiting = 5_000_000
const pause = 500

/** Brings the sound of a recording to its file in the order in which it came, and holds only what isn't there yet. */
export class AudioUploader {
  readonly #path: string
  readonly #onFail: (error: unknown) => void
  #waiting: ArrayBuffer[] = []
  #written = 0
  /** In a row, with the diary running. */
  #failures = 0
  #work: Promise<void> | undefined

  constructor(path: string, onFail: (error: unknown) => void) {
    this.#path = path
    this.#onFail = onFail
  }

  write(sound: ArrayBuffer): void {
    this.#waiting.push(sound)
    this.#work ??= this.#empty().finally(() => {
      this.#work = undefined
    })
  }

  async done(): Promise<void> {
    while (this.#work) await this.#work
  }

  async #empty(): Promise<void> {
    while (this.#waiting.length > 0) {
      const pieces = this.#waiting
      const blob = new Blob(pieces)
      try {
        await this.#send(blob)
        this.#waiting = this.#waiting.slice(pieces.length)
        this.#written += blob.size
        this.#failures = 0
      } catch (error) {
        const isAway = connectionState.value !== 'open' && blob.size < mostWaiting
        // The first may come of a core that has ended, of which the line tells a little later.
        if (!isAway && ++this.#failures === 2) this.#onFail(error)
        await sleep(pause)
      }
    }
  }

  async #send(sound: Blob): Promise<void> {
    const answer = await fetch(media.recordUrl(this.#path, this.#written), { method: 'POST', body: sound })
    if (answer.ok) return
    const { error, reason } = await answer.json()
    throw new AppException(error, reason)
  }
}
