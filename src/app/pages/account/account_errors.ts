import { S } from '#common/texts/s.ts'

const email = /^[\w.-]+@(?:[\w-]+\.)+[\w-]{2,4}$/

/** What is wrong with each field of an account, or nothing. The rest of the rules are the server's. */
export const accountErrors = {
  email(text: string): string | undefined {
    if (text === '') return S.hintUsernameEmptyError
    return email.test(text) ? undefined : S.invalidEmailFormat
  },
  password: (text: string) => (text === '' ? S.hintPasswordEmptyError : undefined),
  code: (text: string) => (text.length < 6 ? S.sixDigitVerificationCodeError : undefined),
} as const
