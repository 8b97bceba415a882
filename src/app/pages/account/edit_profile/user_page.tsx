/*
 * Shows the user's picture, the profile fields and the account. The bar button, the profile and
 * the email section each watch diaryUserStateProvider themselves, so the page passes nothing to
 * them, and an edit reaches the screen by way of the provider's notifier. The profile can be
 * edited without an account, whereas the email section appears only when an email address is
 * stored.
 */
import { changeAvatar } from '#app/device/change_avatar.ts'
import { ignoresDoubleTap } from '#app/layers/double_taps.ts'
import { ScreenReaderTitle } from '#app/layers/screen_reader_title.tsx'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import styles from '#app/pages/account/account.module.css'
import { useNotifier, useWatch } from '#app/providers/provider_scope.tsx'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { AppSafeBottomSpace } from '#app/widgets/page/app_safe_bottom_space.tsx'
import { PageScaffold } from '#app/widgets/page/page_scaffold.tsx'
import { VomoAppBar } from '#app/widgets/page/vomo_app_bar.tsx'
import { AppUserAvatar } from '#app/widgets/pictures/app_user_avatar.tsx'
import { AppListTile } from '#app/widgets/rows/app_list_tile.tsx'
import { AppSection } from '#app/widgets/rows/app_section.tsx'
import { DiaryUser } from '#common/records/account/user_profile.ts'
import { S } from '#common/texts/s.ts'
import { CalendarDay } from '#common/time/calendar_day.ts'
import { TimeHelper } from '#common/time/time_helper.ts'

/** The user's profile, and the account on the server if there is one. */
export function UserPage() {
  return (
    <PageScaffold appBar={<VomoAppBar actions={<LoginButton />} />}>
      <ScreenReaderTitle text={S.user} />
      <div className={styles.person}>
        <AppUserAvatar size={96} onChange={changeAvatar} />
      </div>
      <Profile />
      <p className={styles.small}>{S.birthdayPrivacyHint}</p>
      <EmailView />
      <AppSafeBottomSpace />
    </PageScaffold>
  )
}

/**
 * One button for both directions: with a login it asks and then clears the login info, without one
 * it opens the login page. The label and the tap use the same hasLogin, so they can't disagree.
 */
function LoginButton() {
  const hasLogin = useWatch(diaryUserStateProvider, DiaryUser.hasLogin)
  const user = useNotifier(diaryUserStateProvider)
  const logOut = async () => {
    if (await NavigationHelper.showWarn({ title: S.confirmLogoutTitle })) user.clearLoginInfo()
  }
  return (
    <button
      type="button"
      className={styles.bar}
      {...ignoresDoubleTap}
      onClick={() => void (hasLogin ? logOut() : NavigationHelper.goLoginOrRegister())}
    >
      {hasLogin ? S.logout : S.login}
    </button>
  )
}

function Profile() {
  const { nickname, sign, birthday } = useWatch(diaryUserStateProvider)
  const user = useNotifier(diaryUserStateProvider)
  // A null answer leaves the old nickname in place. The check is against null and not for
  // truthiness, so an empty string from the dialog would be stored as the new nickname. The sign
  // below follows the same rule.
  const changeNickname = async () => {
    const text = await NavigationHelper.showEditDialog({ text: nickname, hint: S.inputNicknameHint })
    if (text !== null) user.changeNickname(text)
  }
  const changeSign = async () => {
    const text = await NavigationHelper.showEditDialog({ text: sign, hint: S.inputSignHint, multiline: true })
    if (text !== null) user.changeSign(text)
  }
  // A birthday of 0 stands for not set. The picker then starts at 1 January 2020, and the row
  // shows an empty value instead of a date. The picker is given 1900 as its lower limit and the
  // day from getUtcDate as its upper one, and a null answer changes nothing.
  const changeBirthday = async () => {
    const day = await NavigationHelper.showAppDatePicker({
      initialDate: birthday === 0 ? CalendarDay.of(2020, 1, 1) : birthday,
      lowerDate: CalendarDay.of(1900, 1, 1),
      upperDate: TimeHelper.getUtcDate(),
    })
    if (day !== null) user.changeUserBirthday(day)
  }
  return (
    <AppSection>
      <AppListTile title={S.nickname} valueText={nickname} onTap={() => void changeNickname()} />
      <AppListTile title={S.sign} valueText={sign} onTap={() => void changeSign()} />
      <AppListTile
        title={S.birthday}
        valueText={birthday === 0 ? '' : TimeHelper.formatYMD(birthday)}
        onTap={() => void changeBirthday()}
      />
    </AppSection>
  )
}

/** The account's email address with a button that deletes the account. Empty without an account. */
function EmailView() {
  // Checks the email itself, and not hasLogin as the button in the bar does, so this section
  // depends on the address being stored.
  const email = useWatch(diaryUserStateProvider, (user) => user.email)
  if (email === '') return null
  return (
    <>
      <AppSection>
        <AppListTile
          title={S.user}
          subtitle={email}
          trailing={
            <button
              type="button"
              className={styles.delete}
              onClick={() => void NavigationHelper.goCancelCount()}
            >
              {S.deactivateAccount}
            </button>
          }
        />
      </AppSection>
      <p className={styles.small}>{S.accountSyncNotice}</p>
    </>
  )
}
