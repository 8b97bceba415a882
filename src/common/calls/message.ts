import { type ErrorReason, reasonOf } from '#common/errors/error_reason.ts'

/** An error from the other side of the connection: its name, message and reason, but never its stack. */
export class RemoteError extends Error {
  readonly reason: ErrorReason

  constructor(name: string, message: string, reason: ErrorReason = 'errorUnexpected') {
    super(message)
    this.name = name
    this.reason = reason
  }
}

const errorMark = '$error'

/** Returns a message as JSON. An error in it keeps its name, message and reason, by which callers tell errors apart. */
export function encodeMessage(message: Readonly<Record<string, unknown>>): string {
  const { e: error } = message
  if (!(error instanceof Error)) return JSON.stringify(message)
  return JSON.stringify({ ...message, e: { [errorMark]: [error.name, error.message, reasonOf(error)] } })
}

export function decodeMessage(text: string): unknown {
  const message = JSON.parse(text)
  const error = message?.e?.[errorMark]
  if (error) message.e = new RemoteError(error[0], error[1], error[2])
  return message
}
