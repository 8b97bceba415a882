import type { ServerResponse } from 'node:http'

/** The time after which a silent device has left for good. It tries for a minute to come back. */
const patience = 90_000
const lookEvery = 5000

/**
 * The paired device takes over this diary. It ends when that device says so, or when it has left without a word: a phone
 * that loses its Wi-Fi can't say anything.
 */
export class OutgoingTransfer {
  /** Whether all went well, as far as anybody knows. */
  readonly ended: Promise<boolean>
  #end: (succeeded: boolean) => void = () => {}
  #answers = 0
  #heard = performance.now()

  constructor() {
    const look = setInterval(() => {
      // One answer can take an hour, and it ends by itself when nobody takes it.
      if (this.#answers === 0 && performance.now() - this.#heard > patience) this.end(false)
    }, lookEvery)
    this.ended = new Promise<boolean>((resolve) => {
      this.#end = resolve
    }).finally(() => clearInterval(look))
  }

  /** The device has asked for something. */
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
