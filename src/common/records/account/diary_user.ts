import { integer, secret, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import type { Language } from '#common/texts/language.ts'
import { S } from '#common/texts/s.ts'
import { texts } from '#common/texts/texts.ts'
import type { DayMs } from '#common/time/day_ms.ts'

const fields = record('DiaryUser', {
  nickname: text().default(''),
  /** A web link, a path below the data root, or the empty text. */
  avatar: text().default(''),
  /** The line below the name. */
  sign: text().default(''),
  email: text().default(''),
  /** Of the account on the maker's server; it is kept in the secret store. */
  token: secret().default(''),
  /** 0 until it is set; 1 stands for 1 January 1970. */
  birthday: integer<DayMs>().default(0 as DayMs),
  hasShowBirthday: integer().default(0), // kept as an earlier version left it
})

export type DiaryUser = ReturnType<typeof fields.of>

/** The person as the diary shows them, signed in or not. */
export const DiaryUser = {
  ...fields,

  /** Whoever has not said anything about themselves yet. */
  empty: (): DiaryUser => fields.of({ nickname: S.appName, sign: S.defaultSign }),

  /** The name and the line that nobody has chosen, in this language, whichever they were stored in. */
  inLanguage(user: DiaryUser, language: Language): DiaryUser {
    const said = (text: string, standard: Record<Language, string>) =>
      Object.values(standard).includes(text) ? standard[language] : text
    return { ...user, nickname: said(user.nickname, texts.appName), sign: said(user.sign, texts.defaultSign) }
  },

  hasLogin: ({ token }: DiaryUser): boolean => token !== '',
}
