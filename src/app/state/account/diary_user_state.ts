import { core } from '#app/bridge/core.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { SettingRecordNotifier } from '#app/state/setting_record_notifier.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { DiaryUser } from '#common/records/account/user_profile.ts'
import { DiaryConfigMapper } from '#common/records/preferences/get_language_and_due_annual_report.ts'
import type { CalendarDay } from '#common/time/calendar_day.ts'

/** The user's profile, and whether they are signed in. The token itself stays in the core. */
class DiaryUserState extends SettingRecordNotifier<'user'> {
  constructor() {
    super('user')
  }

  override build(): DiaryUser {
    const translate = () => {
      this.state = this.load()
    }
    this.ref.listen(diaryConfigStateProvider, translate, { select: DiaryConfigMapper.applyLocale })
    return super.build()
  }

  /** Signs out on this device. The account on the server isn't deleted. */
  clearLoginInfo(): void {
    void this.replace({ ...this.state, email: '', token: '' })
  }

  changeNickname(nickname: string): void {
    this.change('nickname', nickname)
  }

  changeSign(sign: string): void {
    this.change('sign', sign)
  }

  changeUserBirthday(birthday: CalendarDay): void {
    // A stored 0 means that there is no birthday, but 0 is also the first day of 1970. That day is stored as 1.
    this.change('birthday', birthday === 0 ? (1 as CalendarDay) : birthday)
  }

  /**
   * Changes the user's profile picture. Takes the name of a file in the avatar folder, a web link, or an empty text for no
   * picture.
   */
  async setLocalAvatar(name: string): Promise<void> {
    const before = this.state.avatar
    const avatar = name === '' || isWebLink(name) ? name : `image/avatar/${name}`
    const isWritten = await this.replace({ ...this.state, avatar })
    if (isWritten && before !== avatar) await core.media.deleteAvatar(before)
  }

  protected override load(): DiaryUser {
    const language = DiaryConfigMapper.applyLocale(this.ref.read(diaryConfigStateProvider))
    return DiaryUser.inLanguage(super.load(), language)
  }

  protected override empty(): DiaryUser {
    return DiaryUser.empty()
  }
}

export const diaryUserStateProvider = notifierProvider('diaryUserStateProvider', () => new DiaryUserState(), {
  autoDispose: true,
})
