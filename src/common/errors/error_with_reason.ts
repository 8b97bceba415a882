import type { ErrorReason } from './error_reason.ts'

/**
 * An error that the app can explain to the user. The reason selects the text for the user; the message is for the error file.
 */
export class AppException extends Error {
  override readonly name = 'AppException'
  readonly reason: ErrorReason

  constructor(message: string, reason: ErrorReason = 'errorUnexpected') {
    super(message)
    this.reason = reason
  }
}
