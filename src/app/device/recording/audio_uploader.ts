import { connectionState } from '#app/bridge/connection.ts'
import { mediaUrls } from '#app/bridge/media_urls.ts'
import { AppException } from '#common/errors/error_with_reason.ts'
import { sleep } from '#common/time/sleep.ts'

/** Number of unsaved bytes up to which a lost connection doesn't count as a failure. This is half a minute of audio. */
const maxWaitingBytes = 5_000_000
const retryDelay = 500

/** Saves the audio of a recording to its file, in order. Only audio that isn't saved yet is kept in memory. */
export class AudioUploader {
  readonly #path: string
  readonly #onFail: (error: unknown) => void
  #waiting: ArrayBuffer[] = []
  #written = 0
  /** Number of failed uploads in a row. Short losses of the connection don't count. */
  #failures = 0
  #work: Promise<void> | undefined

  constructor(path: string, onFail: (error: unknown) => void) {
    this.#path = path
    this.#onFail = onFail
  }

  write(audio: ArrayBuffer): void {
    this.#waiting.push(audio)
    this.#work ??= this.#upload().finally(() => {
      this.#work = undefined
    })
  }

  async done(): Promise<void> {
    while (this.#work) await this.#work
  }

  async #upload(): Promise<void> {
    while (this.#waiting.length > 0) {
      const chunks = this.#waiting
      const blob = new Blob(chunks)
      try {
        await this.#send(blob)
        this.#waiting = this.#waiting.slice(chunks.length)
        this.#written += blob.size
        this.#failures = 0
      } catch (error) {
        const isOffline = connectionState.value !== 'open' && blob.size < maxWaitingBytes
        // Reports only the second failure. The first one may come from a core that has just ended, which the connection notices
        // a little later.
        if (!isOffline && ++this.#failures === 2) this.#onFail(error)
        await sleep(retryDelay)
      }
    }
  }

  async #send(audio: Blob): Promise<void> {
    const answer = await fetch(mediaUrls.recordUrl(this.#path, this.#written), {
      method: 'POST',
      body: audio,
    })
    if (answer.ok) return
    const { error, reason } = await answer.json()
    throw new AppException(error, reason)
  }
}
