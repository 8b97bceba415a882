import { S } from '#common/texts/s.ts'
import { reasonOf } from './error_reason.ts'

/** Why something failed, in the person's language: `S.saveFailed(errorWords(error))`. */
export function errorText(error: unknown): string {
  return S[reasonOf(error)]
}
