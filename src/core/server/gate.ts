import { randomBytes, timingSafeEqual } from 'node:crypto'
import type { IncomingMessage } from 'node:http'

const yearInSeconds = 31_536_000

/**
 * Decides who may talk to the diary. The server listens on loopback only, but every website open in the same
 * browser, and every program on the same machine, can reach loopback too.
 */
export class Gate {
  readonly #secret: string
  readonly #port: number
  readonly #invitations = new Set<string>()

  constructor(secret: string, port: number) {
    this.#secret = secret
    this.#port = port
  }

  /** The address that lets a browser in; it goes on working across restarts. */
  get address(): string {
    return this.#addressWith(this.#secret)
  }

  /**
   * An address that works once. Everybody on this computer can see what a program was started with, a browser too.
   */
  invite(): string {
    const key = randomBytes(24).toString('base64url')
    this.#invitations.add(key)
    return this.#addressWith(key)
  }

  #addressWith(key: string): string {
    return `http://127.0.0.1:${this.#port}/?key=${key}`
  }

  /** A key that stands in an address. */
  opens(key: string): boolean {
    return this.#isSecret(key) || this.#invitations.delete(key)
  }

  /** Cookies are shared by all ports of a host, so the port is part of the name. */
  get cookie(): string {
    return `diary_${this.#port}=${this.#secret}; HttpOnly; SameSite=Strict; Path=/; Max-Age=${yearInSeconds}`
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

  hasCookie(request: IncomingMessage): boolean {
    const name = `diary_${this.#port}=`
    const cookies = (request.headers.cookie ?? '').split(';').map((cookie) => cookie.trim())
    return cookies.some((cookie) => cookie.startsWith(name) && this.#isSecret(cookie.slice(name.length)))
  }

  #isSecret(candidate: string): boolean {
    const given = Buffer.from(candidate)
    const wanted = Buffer.from(this.#secret)
    return given.length === wanted.length && timingSafeEqual(given, wanted)
  }
}
