import { S } from '#common/texts/s.ts'

const email = /^[\w.-]+@(?:[\w-]+\.)+[\w-]{2,4}$/

/**
 * Checks for the fields of the account forms. Each returns an error message, or undefined if the text is valid. The server
 * checks the remaining rules.
 */
export const accountValidators = {
  email(text: string): string | undefined {
    if (text === '') return S.hintUsernameEmptyError
    return email.test(text) ? undefined : S.invalidEmailFormat
  },
  password: (text: string) => (text === '' ? S.hintPasswordEmptyError : undefined),
  code: (text: string) => (text.length < 6 ? S.sixDigitVerificationCodeError : undefined),
} as const
