import type { ServerResponse } from 'node:http'

/**
 * Time in ms without a request after which the downloading device counts as gone. That device tries to reconnect for one
 * minute.
 */
const maxSilence = 90_000
const checkInterval = 5000

/**
 * Watches a download of this diary by the paired device. The download ends when that device says so, or when it has sent no
 * requests for a while: a phone that has lost its Wi-Fi can't say anything.
 */
export class OutgoingTransferEndDetector {
  /** Resolves when the download has ended, to whether it has succeeded, as far as this device knows. */
  readonly ended: Promise<boolean>
  #resolveEnded: (succeeded: boolean) => void = () => {}
  #openResponses = 0
  #lastActivity = performance.now()

  constructor() {
    const timer = setInterval(() => {
      // Don't end the download while a response is being sent, since one file can take an hour. If the other device has stopped
      // reading, the response has its own timeout.
      if (this.#openResponses === 0 && performance.now() - this.#lastActivity > maxSilence) this.end(false)
    }, checkInterval)
    this.ended = new Promise<boolean>((resolve) => {
      this.#resolveEnded = resolve
    }).finally(() => clearInterval(timer))
  }

  /** Must be called with the response to each request of the downloading device, which shows that it is still there. */
  track(response: ServerResponse): void {
    this.#openResponses++
    response.once('close', () => {
      this.#openResponses--
      this.#lastActivity = performance.now()
    })
  }

  end(succeeded: boolean): void {
    this.#resolveEnded(succeeded)
  }
}
