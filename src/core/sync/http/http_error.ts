/** Thrown when a server returns an HTTP error status. */
export class HttpError extends Error {
  override readonly name = 'HttpError'
  readonly status: number
  readonly body: string

  constructor(request: string, status: number, body = '') {
    super(`${request}: ${status} ${body.slice(0, 500)}`.trim())
    this.status = status
    this.body = body
  }
}
