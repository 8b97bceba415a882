import type { errorTexts } from '#common/texts/table/errors.ts'

/**
 * Reason of a failure, as a code that the core sends to the page. The code is also the key of the text that explains the
 * failure to the user.
 */
export type ErrorReason = keyof typeof errorTexts

/**
 * Patterns for the beginning of error codes and error names of the system and of SQLite, each with the reason that it stands
 * for.
 */
const reasonsByCode: readonly (readonly [RegExp, ErrorReason])[] = [
  [/^(ENOSPC|EDQUOT|SQLITE_FULL|SQLITE_IOERR_SHMSIZE)/, 'errorNoSpace'],
  [/^(EACCES|EPERM|EROFS|SQLITE_READONLY|SQLITE_CANTOPEN|SQLITE_PERM)/, 'errorNoAccess'],
  [/^ENOENT/, 'errorFileMissing'],
  [/^(SQLITE_CORRUPT|SQLITE_NOTADB|Z_DATA_ERROR|Z_BUF_ERROR|ERR_BUFFER_TOO_LARGE)/, 'errorFileDamaged'],
  [/^(EBUSY|ETXTBSY|SQLITE_BUSY|SQLITE_LOCKED)/, 'errorBusy'],
  [
    /^(ENOTFOUND|EAI_AGAIN|ECONNREFUSED|ECONNRESET|ECONNABORTED|ENETUNREACH|EHOSTUNREACH|UND_ERR_SOCKET)/,
    'errorNoNetwork',
  ],
  [/^(ETIMEDOUT|UND_ERR_.*TIMEOUT|TimeoutError)/, 'errorTooSlow'],
  // NotFoundError: the browser reports it if the computer has no camera or no microphone.
  [/^NotFoundError/, 'errorNoDevice'],
]

/** Returns the reason of an error. If the error itself has none, returns the reason of its cause. */
export function classifyError(error: unknown): ErrorReason {
  if (!(error instanceof Error)) return 'errorUnexpected'
  const { reason, code, name, cause } = error as Error & { reason?: ErrorReason; code?: unknown }
  if (reason) return reason
  const known = reasonsByCode.find(([pattern]) => pattern.test(String(code)) || pattern.test(name))
  return known?.[1] ?? classifyError(cause)
}
