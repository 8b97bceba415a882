import { createHash, randomBytes } from 'node:crypto'

type Challenge = Readonly<Record<string, string>>

/** HTTP authentication with user name and password. Uses Digest if the server supports it, otherwise Basic. */
export class HttpAuthentication {
  readonly #user: string
  readonly #password: string
  #challenge: Challenge | 'basic' | undefined
  #count = 0

  constructor(user: string, password: string) {
    this.#user = user
    this.#password = password
  }

  /** Returns the authorization header for a request, or nothing as long as the server hasn't asked for authentication. */
  headers(method: string, url: URL): Record<string, string> {
    const answer = this.#createHeader(method, url.pathname + url.search)
    return answer ? { authorization: answer } : {}
  }

  /**
   * Reads the `WWW-Authenticate` header of a 401 response. Returns whether it differs from the last one, so that a second
   * attempt makes sense.
   */
  readChallenge(header: string | null): boolean {
    const previous = JSON.stringify(this.#challenge)
    const digest = /\bDigest ((?:[\w-]+ *= *(?:"[^"]*"|[^\s",]+)[ ,]*)+)/i.exec(header ?? '')?.[1]
    const values = digest?.matchAll(/([\w-]+) *= *(?:"([^"]*)"|([^\s",]+))/g) ?? []
    const challenge = Object.fromEntries([...values].map(([, name, a, b]) => [name?.toLowerCase(), a ?? b]))
    this.#challenge = digest ? challenge : 'basic'
    this.#count = 0
    return JSON.stringify(this.#challenge) !== previous
  }

  #createHeader(method: string, uri: string): string | undefined {
    const challenge = this.#challenge
    if (!challenge) return undefined
    const [user, password] = [this.#user, this.#password]
    if (challenge === 'basic') return `Basic ${Buffer.from(`${user}:${password}`).toString('base64')}`
    const { realm = '', nonce = '', opaque, algorithm = 'MD5', qop } = challenge
    const hash = (...parts: string[]) =>
      createHash(/^sha-256/i.test(algorithm) ? 'sha256' : 'md5')
        .update(parts.join(':'))
        .digest('hex')
    const cnonce = randomBytes(8).toString('hex')
    const nc = (++this.#count).toString(16).padStart(8, '0')
    const credentialsHash = hash(user, realm, password)
    const sessionHash = /-sess$/i.test(algorithm) ? hash(credentialsHash, nonce, cnonce) : credentialsHash
    const requestHash = hash(method, uri)
    const response = qop
      ? hash(sessionHash, nonce, nc, cnonce, 'auth', requestHash)
      : hash(sessionHash, nonce, requestHash)
    const quoted = { username: user, realm, nonce, uri, response, ...(opaque !== undefined && { opaque }) }
    const fields = Object.entries(quoted).map(([name, value]) => `${name}="${value}"`)
    const extra = qop ? [`qop=auth`, `nc=${nc}`, `cnonce="${cnonce}"`] : []
    return `Digest ${[...fields, `algorithm=${algorithm}`, ...extra].join(', ')}`
  }
}
