import { S } from '#common/texts/s.ts'
import { reasonOf } from './error_reason.ts'

/** Returns why something failed, in the user's language: `S.saveFailed(localizedErrorText(error))`. */
export function localizedErrorText(error: unknown): string {
  return S[reasonOf(error)]
}
