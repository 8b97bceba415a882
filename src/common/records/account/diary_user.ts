import { integer, secret, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { allTexts } from '#common/texts/all_texts.ts'
import type { Language } from '#common/texts/language.ts'
import { S } from '#common/texts/s.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'

const fields = record('DiaryUser', {
  nickname: text().default(''),
  /** The user's picture: a web address, a path below the data root, or an empty string. */
  avatar: text().default(''),
  /** The user's signature, a line that is shown below the name. */
  sign: text().default(''),
  email: text().default(''),
  /** Token of the account on the maker's server. It is kept in the secret store. */
  token: secret().default(''),
  /** 0 if the birthday isn't set. 1 January 1970 is stored as 1. */
  birthday: integer<CalendarDay>().default(0 as CalendarDay),
  hasShowBirthday: integer().default(0), // unused, keeps what an older app version has stored
})

export type DiaryUser = ReturnType<typeof fields.of>

/** The user's profile, signed in or not. */
export const DiaryUser = {
  ...fields,

  /** Returns the profile of a user who hasn't entered anything yet. */
  empty: (): DiaryUser => fields.of({ nickname: S.appName, sign: S.defaultSign }),

  /** Translates the nickname and the signature if they are the default ones, whatever language they were stored in. */
  inLanguage(user: DiaryUser, language: Language): DiaryUser {
    const translate = (text: string, defaults: Record<Language, string>) =>
      Object.values(defaults).includes(text) ? defaults[language] : text
    return {
      ...user,
      nickname: translate(user.nickname, allTexts.appName),
      sign: translate(user.sign, allTexts.defaultSign),
    }
  },

  hasLogin: ({ token }: DiaryUser): boolean => token !== '',
}
