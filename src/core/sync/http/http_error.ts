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

/** Whether an HTTP status reports a problem of the server itself, which the user can't solve in the settings of the app. */
export const isServerError = (status: number): boolean => [500, 502, 503, 504].includes(status)
