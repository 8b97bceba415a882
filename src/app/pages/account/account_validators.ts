import { S } from '#common/texts/s.ts'

const email = /^[\w.-]+@(?:[\w-]+\.)+[\w-]{2,4}$/

/** Returns an error message for an invalid field, or undefined. The server checks the remaining rules. */
export const accountValidators = {
  email(text: string): string | undefined {
    if (text === '') return S.hintUsernameEmptyError
    return email.test(text) ? undefined : S.invalidEmailFormat
  },
  password: (text: string) => (text === '' ? S.hintPasswordEmptyError : undefined),
  code: (text: string) => (text.length < 6 ? S.sixDigitVerificationCodeError : undefined),
} as const
