import { classifyError } from '#common/errors/error_reason.ts'

/**
 * Whether an import must end after this error, because writing the other entries would fail too. If another program has locked
 * the database, each attempt would wait for the lock and block the process.
 */
export const isFatal = (error: unknown): boolean =>
  ['errorNoSpace', 'errorBusy'].includes(classifyError(error))
