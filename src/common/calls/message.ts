import { type ErrorReason, reasonOf } from '#common/errors/error_reason.ts'

/** An error that crossed from the other side: its name, its short text and why, never its stack. */
export class RemoteError extends Error {
  readonly reason: ErrorReason

  constructor(name: string, message: string, reason: ErrorReason = 'errorUnexpected') {
    super(message)
    this.name = name
    this.reason = reason
  }
}

const errorMark = '$error'

/** Calls travel as JSON; errors keep what callers tell them apart by. */
export function encodeMessage(message: unknown): string {
  return JSON.stringify(message, (_, value) =>
    value instanceof Error ? { [errorMark]: [value.name, value.message, reasonOf(value)] } : value,
  )
}

export function decodeMessage(text: string): unknown {
  const message = JSON.parse(text)
  const error = message?.e?.[errorMark]
  if (error) message.e = new RemoteError(error[0], error[1], error[2])
  return message
}
