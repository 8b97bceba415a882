import { randomBytes, timingSafeEqual } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import type { WebSocket } from 'ws'
import { lockedOut, proofOf } from '#common/calls/proof.ts'
import { isJsonObject, parsed } from '#common/records/json_members.ts'

const newSecret = () => randomBytes(24).toString('base64url')

/**
 * Decides who may talk to the diary. The server listens on loopback only, but every website open in the same
 * browser, and every program and person on the same machine, can reach loopback too.
 *
 * There is no cookie: a browser would send it to every port of this machine, whoever listens there.
 */
export class Gate {
  readonly #key: string
  readonly #port: number
  /** Stands in the addresses of media, where others may come to see it. It ends with this core. */
  readonly #token = newSecret()

  constructor(key: string, port: number) {
    this.#key = key
    this.#port = port
  }

  static newKey = newSecret

  /** The address that lets a browser in; it goes on working across restarts. */
  get address(): string {
    return `http://127.0.0.1:${this.#port}/?key=${this.#key}`
  }

  /** The request comes from our own page or from the person, and not from another site's page. */
  isOwn(request: IncomingMessage): boolean {
    const { host, origin, 'sec-fetch-site': site, 'sec-fetch-mode': mode } = request.headers
    if (host !== `127.0.0.1:${this.#port}` && host !== `localhost:${this.#port}`) return false
    if (origin !== undefined && origin !== `http://${host}`) return false
    return site === undefined || site === 'same-origin' || site === 'none' || mode === 'navigate'
  }

  /** A browser always names the origin of a WebSocket; whoever leaves it out is no page of ours. */
  isOwnSocket(request: IncomingMessage): boolean {
    return request.headers.origin !== undefined && this.isOwn(request)
  }

  opensMedia(token: string | null): boolean {
    return isSame(token, this.#token)
  }

  /** Lets a page in that shows that it knows the key, and shows it the same. */
  receive(page: WebSocket, { headers: { host = '' } }: IncomingMessage, enter: () => void): void {
    const question = newSecret()
    page.on('error', () => page.terminate())
    page.once('message', (data) => {
      const answer = parsed(String(data))
      const { nonce, proof } = isJsonObject(answer) ? answer : {}
      const said = [host, question, String(nonce)]
      if (!isSame(proof, proofOf(this.#key, 'page', ...said))) return page.close(lockedOut)
      page.send(JSON.stringify({ proof: proofOf(this.#key, 'core', ...said), token: this.#token }))
      enter()
    })
    page.send(question)
  }
}

function isSame(given: unknown, wanted: string): boolean {
  const [a, b] = [Buffer.from(String(given)), Buffer.from(wanted)]
  return a.length === b.length && timingSafeEqual(a, b)
}
