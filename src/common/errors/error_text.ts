import { S } from '#common/texts/s.ts'
import { reasonOf } from './error_reason.ts'

/** Returns why something failed, in the user's language: `S.saveFailed(errorText(error))`. */
export function errorText(error: unknown): string {
  return S[reasonOf(error)]
}
