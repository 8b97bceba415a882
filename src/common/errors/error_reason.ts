import type { errorTexts } from '#common/texts/table/errors.ts'

/** Why something failed, as a code that crosses from the core to the page. It is the key of the words for it. */
export type ErrorReason = keyof typeof errorTexts

/** What the system and the database say, each by the beginning of its code. */
const codes: readonly (readonly [RegExp, ErrorReason])[] = [
  [/^(ENOSPC|EDQUOT|SQLITE_FULL|SQLITE_IOERR_SHMSIZE)/, 'errorNoSpace'],
  [/^(EACCES|EPERM|EROFS|SQLITE_READONLY|SQLITE_CANTOPEN|SQLITE_PERM)/, 'errorNoAccess'],
  [/^ENOENT/, 'errorFileMissing'],
  [/^(SQLITE_CORRUPT|SQLITE_NOTADB|Z_DATA_ERROR|Z_BUF_ERROR|ERR_BUFFER_TOO_LARGE)/, 'errorFileDamaged'],
  [/^(EBUSY|ETXTBSY|SQLITE_BUSY|SQLITE_LOCKED)/, 'errorBusy'],
  [
    /^(ENOTFOUND|EAI_AGAIN|ECONNREFUSED|ECONNRESET|ENETUNREACH|EHOSTUNREACH|UND_ERR_SOCKET)/,
    'errorNoNetwork',
  ],
  [/^(ETIMEDOUT|UND_ERR_.*TIMEOUT|TimeoutError)/, 'errorTooSlow'],
  // A computer without a camera or a microphone.
  [/^NotFoundError/, 'errorNoDevice'],
]

/** An error's own reason, or that of what caused it. */
export function reasonOf(error: unknown): ErrorReason {
  if (!(error instanceof Error)) return 'errorUnexpected'
  const { reason, code, name, cause } = error as Error & { reason?: ErrorReason; code?: unknown }
  if (reason) return reason
  const known = codes.find(([pattern]) => pattern.test(String(code)) || pattern.test(name))
  return known?.[1] ?? reasonOf(cause)
}
