import type { ErrorReason } from './error_reason.ts'

/**
 * An error that the app can explain to the user. `reason` selects the text that the user reads; `message` is for the error log.
 */
export class AppException extends Error {
  override readonly name = 'AppException'
  readonly reason: ErrorReason

  constructor(message: string, reason: ErrorReason = 'errorUnexpected') {
    super(message)
    this.reason = reason
  }
}
