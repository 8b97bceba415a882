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
  /** The same for the person, in their language, where it can be said better than by the type and the cause. */
  readonly words?: string
}

/**
 * Why something of a sync failed. The message is for the log, which people send to those who help them;
 * `wordsOf(error, type)` says it to the person.
 */
export class SyncError extends Error {
  override readonly name = 'SyncError'
  readonly type: SyncErrorType
  readonly words: string | undefined

  constructor(type: SyncErrorType, message: string, { cause, words }: Details = {}) {
    super(message, { cause })
    this.type = type
    this.words = words
  }

  static invalidConfig = (message = 'The settings are not valid', details?: Details) =>
    new SyncError('invalidConfig', message, details)
  static syncing = () => new SyncError('syncing', 'A run is under way', { words: S.syncAlreadyRunningToast })

  /** A stranger among the errors becomes one of ours. */
  static of(error: unknown, message: string): SyncError {
    return error instanceof SyncError ? error : new SyncError('unknown', message, { cause: error })
  }
}

/** Nothing else can go well at this place before the person has done something about it. */
export function isFatalError(error: unknown): boolean {
  return (
    error instanceof SyncError &&
    ['fatal', 'invalidConfig', 'authentication', 'permission'].includes(error.type)
  )
}
