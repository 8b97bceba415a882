import { reasonOf } from '#common/errors/error_reason.ts'

/**
 * Whether no other entry could be written either. Where another program has locked the diary, each would wait for it, and
 * everybody who writes with them.
 */
export const isFatal = (error: unknown): boolean => ['errorNoSpace', 'errorBusy'].includes(reasonOf(error))
