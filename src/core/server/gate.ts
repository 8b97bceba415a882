import { createHmac, randomBytes } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import type { WebSocket } from 'ws'
import { noAccessCode } from '#common/calls/close_codes.ts'
import { invitationOf, proofOf, sharingKeyOf } from '#common/calls/proof.ts'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { machineTime } from '#common/time/clock.ts'
import { aMinute } from '#common/time/durations.ts'
import { isSameSecret } from './is_same_secret.ts'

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
  /** The times of the invitations that somebody has come with. */
  readonly #used = new Set<string>()

  /**
   * Each port has a key of its own: while the diary is off, somebody else of this computer can take its port, and finds there
   * what the browser has kept for it.
   */
  constructor(secret: string, port: number) {
    this.#key = createHmac('sha256', secret).update(String(port)).digest('base64url')
    this.#port = port
  }

  static newKey = newSecret

  /**
   * The address that lets a browser in; it goes on working across restarts. It is a name, since a browser makes device keys
   * for no number.
   */
  get address(): string {
    return `http://localhost:${this.#port}/?key=${this.#key}`
  }

  /** The request comes from our own page or from the person, and not from another site's page. */
  isOwn(request: IncomingMessage): boolean {
    const { host, origin, 'sec-fetch-site': site, 'sec-fetch-mode': mode } = request.headers
    if (!this.#isHere(host)) return false
    if (origin !== undefined && origin !== `http://${host}`) return false
    return site === undefined || site === 'same-origin' || site === 'none' || mode === 'navigate'
  }

  /**
   * The person has sent it by the device itself, as from its share sheet: no page has begun it. A page can't pretend that,
   * since this header is the browser's own.
   */
  isShared({ headers }: IncomingMessage, key: string | null): boolean {
    return this.#isHere(headers.host) && headers['sec-fetch-site'] === 'none' && this.letsShare(key)
  }

  letsShare(key: string | null): boolean {
    return isSameSecret(key, sharingKeyOf(this.#key))
  }

  #isHere(host: string | undefined): boolean {
    return host === `127.0.0.1:${this.#port}` || host === `localhost:${this.#port}`
  }

  /** A browser always names the origin of a WebSocket; whoever leaves it out is no page of ours. */
  isOwnSocket(request: IncomingMessage): boolean {
    return request.headers.origin !== undefined && this.isOwn(request)
  }

  opensMedia(token: string | null): boolean {
    return isSameSecret(token, this.#token)
  }

  /** Lets a page in that shows that it knows the key or has an invitation, and shows it the same. */
  receive(page: WebSocket, { headers: { host = '' } }: IncomingMessage, enter: () => void): void {
    const question = newSecret()
    page.on('error', () => page.terminate())
    page.once('message', (data) => {
      const answer = tryParseJson(String(data))
      const { nonce, proof, invited } = isJsonObject(answer) ? answer : {}
      const said = [host, question, String(nonce)]
      const key = invited === undefined ? this.#key : this.#invitation(String(invited))
      if (!key || !isSameSecret(proof, proofOf(key, 'page', ...said))) return page.close(noAccessCode)
      if (invited !== undefined) this.#used.add(String(invited))
      page.send(
        JSON.stringify({
          proof: proofOf(key, 'core', ...said),
          token: this.#token,
          ...(invited !== undefined && { key: this.#key }),
        }),
      )
      enter()
    })
    page.send(question)
  }

  /** The one that was made at that time, if it still counts: once, and for a minute. */
  #invitation(time: string): string | undefined {
    // Written in another way it would count again.
    if (String(Number(time)) !== time) return undefined
    const age = machineTime() - Number(time)
    return age >= 0 && age < aMinute && !this.#used.has(time)
      ? invitationOf(this.#key, Number(time))
      : undefined
  }
}
