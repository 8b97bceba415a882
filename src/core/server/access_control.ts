import { createHmac, randomBytes } from 'node:crypto'
import type { IncomingMessage } from 'node:http'
import type { WebSocket } from 'ws'
import {
  createBrowserInvitation,
  createKeyProof,
  deriveShareTargetKey,
} from '#common/calls/page_access_key.ts'
import { noAccessCode } from '#common/calls/web_socket_close_codes.ts'
import { isJsonObject, tryParseJson } from '#common/records/json_members.ts'
import { systemTime } from '#common/time/clock.ts'
import { aMinute } from '#common/time/durations.ts'
import { isSameSecret } from './is_same_secret.ts'

const newSecret = () => randomBytes(24).toString('base64url')

/**
 * Decides which requests are allowed. The server listens on loopback only, but every website in the same browser, and every
 * program and user of this computer, can reach that too.
 *
 * Requests aren't recognized by cookies, because a browser sends them to every port of this computer, whoever listens there.
 */
export class AccessControl {
  readonly #key: string
  /** All keys with which a page gets access: `#key`, and perhaps the key of earlier app versions. */
  readonly #keys: readonly string[]
  readonly #port: number
  /**
   * Access token for media. Unlike the key, it is part of URLs, where others may see it. So it is only valid until this process
   * ends.
   */
  readonly #token = newSecret()
  /** Creation times of the invitations that were already used. */
  readonly #used = new Set<string>()

  /**
   * Each port has its own key, which is derived from `secret`. While the diary is off, another user of this computer can listen
   * on its port and read what the browser has stored for that address. That key must not open the diary on another port.
   *
   * Browsers that have opened an earlier app version have `earlierKey`, which was the same for all ports. So it may only be
   * valid on the usual port.
   */
  constructor(secret: string, port: number, earlierKey?: string) {
    this.#key = createHmac('sha256', secret).update(String(port)).digest('base64url')
    this.#keys = earlierKey ? [this.#key, earlierKey] : [this.#key]
    this.#port = port
  }

  static newSecret = newSecret

  /**
   * URL that gives a browser access. It stays valid after a restart. It contains `localhost` and not an IP address, because
   * browsers create device keys (WebAuthn) only for names.
   */
  get address(): string {
    return `http://localhost:${this.#port}/?key=${this.#key}`
  }

  /**
   * Whether the request comes from our own page or directly from the user. Another website can only open a page of this server,
   * by a link. This reveals nothing, because the pages themselves contain no private data.
   */
  isAllowed(request: IncomingMessage): boolean {
    const { host, origin, 'sec-fetch-site': site, 'sec-fetch-mode': mode } = request.headers
    if (!this.#isOwnHost(host)) return false
    if (origin !== undefined && origin !== `http://${host}`) return false
    return site === undefined || site === 'same-origin' || site === 'none' || mode === 'navigate'
  }

  /**
   * Whether the user has shared something by the device's share sheet. Websites can't fake this, because only the browser can
   * set the `sec-fetch-site` header.
   */
  isAllowedShare({ headers }: IncomingMessage, key: string | null): boolean {
    return this.#isOwnHost(headers.host) && headers['sec-fetch-site'] === 'none' && this.isSharingKey(key)
  }

  isSharingKey(key: string | null): boolean {
    return this.#keys.some((own) => isSameSecret(key, deriveShareTargetKey(own)))
  }

  #isOwnHost(host: string | undefined): boolean {
    return host === `127.0.0.1:${this.#port}` || host === `localhost:${this.#port}`
  }

  /**
   * Whether a WebSocket may connect. Unlike `isAllowed`, it requires an origin: browsers always send the one of a WebSocket, so
   * a client that sends none isn't our page.
   */
  isAllowedSocket(request: IncomingMessage): boolean {
    return request.headers.origin !== undefined && this.isAllowed(request)
  }

  isMediaToken(token: string | null): boolean {
    return isSameSecret(token, this.#token)
  }

  /**
   * Accepts the WebSocket of a page that proves that it knows the key or has an invitation. The server proves the same to the
   * page. A page with an invitation then gets the key.
   */
  authenticate(page: WebSocket, { headers: { host = '' } }: IncomingMessage, onAccepted: () => void): void {
    const challenge = newSecret()
    page.on('error', () => page.terminate())
    page.once('message', (data) => {
      const answer = tryParseJson(String(data))
      const { nonce, proof, invited } = isJsonObject(answer) ? answer : {}
      const signedValues = [host, challenge, String(nonce)]
      const keys = invited === undefined ? this.#keys : this.#invitations(String(invited))
      const key = keys.find((known) => isSameSecret(proof, createKeyProof(known, 'page', ...signedValues)))
      if (!key) return page.close(noAccessCode)
      if (invited !== undefined) this.#used.add(String(invited))
      page.send(
        JSON.stringify({
          proof: createKeyProof(key, 'core', ...signedValues),
          token: this.#token,
          ...(key !== this.#key && { key: this.#key }),
        }),
      )
      onAccepted()
    })
    page.send(challenge)
  }

  /**
   * Returns the keys of the invitations that were created at `time`, if they are still valid. An invitation is valid once, and
   * for one minute.
   */
  #invitations(time: string): readonly string[] {
    // Accept only one notation of the creation time. Otherwise an invitation could be used twice, as "1" and as "1.0".
    if (String(Number(time)) !== time) return []
    const age = systemTime() - Number(time)
    return age >= 0 && age < aMinute && !this.#used.has(time)
      ? this.#keys.map((key) => createBrowserInvitation(key, Number(time)))
      : []
  }
}
