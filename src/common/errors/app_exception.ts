import type { ErrorReason } from './error_reason.ts'

/**
 * Something went wrong that the diary itself can put into words. The reason is for the person, the message for the
 * error file.
 */
export class AppException extends Error {
  override readonly name = 'AppException'
  readonly reason: ErrorReason

  constructor(message: string, reason: ErrorReason = 'errorUnexpected') {
    super(message)
    this.reason = reason
  }
}
