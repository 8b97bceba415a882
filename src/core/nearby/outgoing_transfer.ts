import type { ServerResponse } from 'node:http'

/** Time in ms without a request after which the device counts as gone. It tries to reconnect for one minute. */
const patience = 90_000
const lookEvery = 5000

/**
 * A download of this diary by the paired device. It ends when that device says so, or when it has sent no requests for a while:
 * a phone that has lost its Wi-Fi can't say anything.
 */
export class OutgoingTransfer {
  /** Resolves at the end to whether the transfer has succeeded, as far as this device knows. */
  readonly ended: Promise<boolean>
  #end: (succeeded: boolean) => void = () => {}
  #answers = 0
  #heard = performance.now()

  constructor() {
    const look = setInterval(() => {
      // Don't end while a response is being sent, since one file can take an hour. If nobody reads it, the response has its own
      // timeout.
      if (this.#answers === 0 && performance.now() - this.#heard > patience) this.end(false)
    }, lookEvery)
    this.ended = new Promise<boolean>((resolve) => {
      this.#end = resolve
    }).finally(() => clearInterval(look))
  }

  /** Must be called for each request of the device. */
  note(response: ServerResponse): void {
    this.#answers++
    response.once('close', () => {
      this.#answers--
      this.#heard = performance.now()
    })
  }

  end(succeeded: boolean): void {
    this.#end(succeeded)
  }
}
