import { S } from '#common/texts/s.ts'
import { classifyError } from './error_reason.ts'

/**
 * Returns the reason of an error as text in the user's language, for messages such as
 * `S.saveFailed(localizedErrorText(error))`.
 */
export function localizedErrorText(error: unknown): string {
  return S[classifyError(error)]
}
