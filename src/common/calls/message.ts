import { classifyError, type ErrorReason } from '#common/errors/error_reason.ts'

/**
 * An error that the other side of the connection has reported. It has the original name, message and reason, but never the
 * stack.
 */
export class RemoteError extends Error {
  readonly reason: ErrorReason

  constructor(name: string, message: string, reason: ErrorReason = 'errorUnexpected') {
    super(message)
    this.name = name
    this.reason = reason
  }
}

const errorMark = '$error'

/**
 * Returns a message between page and core as JSON. An error in the message keeps its name, message and reason, by which callers
 * tell errors apart.
 */
export function encodeMessage(message: Readonly<Record<string, unknown>>): string {
  const { e: error } = message
  if (!(error instanceof Error)) return JSON.stringify(message)
  return JSON.stringify({ ...message, e: { [errorMark]: [error.name, error.message, classifyError(error)] } })
}

export function decodeMessage(text: string): unknown {
  const message = JSON.parse(text)
  const error = message?.e?.[errorMark]
  if (error) message.e = new RemoteError(error[0], error[1], error[2])
  return message
}
