import type { ServerResponse } from 'node:http'

/** Time in ms without a request after which the device counts as gone. It tries to reconnect for one minute. */
const maxSilence = 90_000
const checkInterval = 5000

/**
 * Watches a download of this diary by the paired device. The download ends when that device says so, or when it has sent no
 * requests for a while: a phone that has lost its Wi-Fi can't say anything.
 */
export class OutgoingTransferMonitor {
  /** Resolves at the end to whether the transfer has succeeded, as far as this device knows. */
  readonly ended: Promise<boolean>
  #resolveEnded: (succeeded: boolean) => void = () => {}
  #openResponses = 0
  #lastActivity = performance.now()

  constructor() {
    const timer = setInterval(() => {
      // Don't end while a response is being sent, since one file can take an hour. If nobody reads it, the response has its own
      // timeout.
      if (this.#openResponses === 0 && performance.now() - this.#lastActivity > maxSilence) this.end(false)
    }, checkInterval)
    this.ended = new Promise<boolean>((resolve) => {
      this.#resolveEnded = resolve
    }).finally(() => clearInterval(timer))
  }

  /** Must be called for each request of the device. */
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
