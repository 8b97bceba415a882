/** An error that crossed from the other side: its name and short text, never its stack. */
export class RemoteError extends Error {
  constructor(name: string, message: string) {
    super(message)
    this.name = name
  }
}

const errorMark = '$error'

/** Calls travel as JSON; errors keep their name and message, so that callers can tell them apart. */
export function encodeMessage(message: unknown): string {
  return JSON.stringify(message, (_, value) =>
    value instanceof Error ? { [errorMark]: [value.name, value.message] } : value,
  )
}

export function decodeMessage(text: string): unknown {
  const message = JSON.parse(text)
  const error = message?.e?.[errorMark]
  if (error) message.e = new RemoteError(error[0], error[1])
  return message
}
