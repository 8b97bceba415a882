import { S } from '#common/texts/s.ts'

type SyncErrorType =
  | 'network'
  | 'authentication'
  | 'permission'
  | 'insufficientStorage'
  | 'unknown'
  | 'invalidConfig'
  | 'fatal'
  | 'syncing'
  | 'timeout'

interface Details {
  readonly cause?: unknown
  /** Error message in the user's language. Without it, `syncErrorText` makes one from the type and the cause of the error. */
  readonly userMessage?: string
}

/** Error of a sync. `message` is for the log; `syncErrorText` returns the message for the user. */
export class SyncError extends Error {
  override readonly name = 'SyncError'
  readonly type: SyncErrorType
  readonly userMessage: string | undefined

  constructor(type: SyncErrorType, message: string, { cause, userMessage }: Details = {}) {
    super(message, { cause })
    this.type = type
    this.userMessage = userMessage
  }

  static invalidConfig = (message = 'The settings are not valid', details?: Details) =>
    new SyncError('invalidConfig', message, details)
  static syncing = () =>
    new SyncError('syncing', 'Another sync is running', { userMessage: S.syncAlreadyRunningToast })

  /** Returns a `SyncError` unchanged and wraps any other error in one. */
  static of(error: unknown, message: string): SyncError {
    return error instanceof SyncError ? error : new SyncError('unknown', message, { cause: error })
  }
}

/** Whether the error means that nothing else can work at this sync location until the user has changed something. */
export function isFatalError(error: unknown): boolean {
  return (
    error instanceof SyncError &&
    ['fatal', 'invalidConfig', 'authentication', 'permission'].includes(error.type)
  )
}
