/** A server has answered, with a refusal. */
export class HttpError extends Error {
  override readonly name = 'HttpError'
  readonly status: number
  /** What it had to say, if it was no book. */
  readonly body: string

  constructor(what: string, status: number, body = '') {
    super(`${what}: ${status} ${body.slice(0, 500)}`.trim())
    this.status = status
    this.body = body
  }
}
