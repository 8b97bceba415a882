import { integer, secret, text } from '#common/records/field.ts'
import { record } from '#common/records/record.ts'
import { allTexts } from '#common/texts/all_texts.ts'
import type { Language } from '#common/texts/language.ts'
import { S } from '#common/texts/s.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'

const fields = record('DiaryUser', {
  nickname: text().default(''),
  /** Picture in the user's profile: a web address, a path within the data folder, or an empty string if there is none. */
  avatar: text().default(''),
  /** The user's signature: a line of text that is shown below their name. */
  sign: text().default(''),
  email: text().default(''),
  /** Access token of the user's account on the publisher's server. It is kept in the secret store. */
  token: secret().default(''),
  /** The user's birthday, or 0 if it isn't set. 1 January 1970 is stored as 1, because its value would be 0. */
  birthday: integer<CalendarDay>().default(0 as CalendarDay),
  hasShowBirthday: integer().default(0), // unused, keeps what an older app version has stored
})

export type DiaryUser = ReturnType<typeof fields.of>

/** The user's profile. It exists whether the user is signed in or not. */
export const DiaryUser = {
  ...fields,

  /** Returns the profile of a user who hasn't entered anything yet. */
  empty: (): DiaryUser => fields.of({ nickname: S.appName, sign: S.defaultSign }),

  /**
   * Translates the nickname and the signature in the user's profile if they are still the default ones, whatever language they
   * were stored in.
   */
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
