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

/**
 * Why something of a sync failed. The message is for the log, which people send to those who help them;
 * `wordsOf(error, type)` says it to the person.
 */
export class SyncError extends Error {
  override readonly name = 'SyncError'
  readonly type: SyncErrorType

  constructor(type: SyncErrorType, message: string, cause?: unknown) {
    super(message, { cause })
    this.type = type
  }

  static invalidConfig = (message = '配置异常', cause?: unknown) =>
    new SyncError('invalidConfig', message, cause)
  static syncing = () => new SyncError('syncing', '同步正在进行中')
  static timeout = (cause?: unknown) => new SyncError('timeout', '请求过于频繁，请稍后重试', cause)

  /** A stranger among the errors becomes one of ours. */
  static of(error: unknown, message: string): SyncError {
    return error instanceof SyncError ? error : new SyncError('unknown', message, error)
  }
}

/** Nothing else can go well at this place before the person has done something about it. */
export function isFatalError(error: unknown): boolean {
  return (
    error instanceof SyncError &&
    ['fatal', 'invalidConfig', 'authentication', 'permission'].includes(error.type)
  )
}
