import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { DiaryUser } from '#common/records/account/user_profile.ts'
import { S } from '#common/texts/s.ts'

/** Maximum length of a submitted name or author. The server has the same limit. */
const maxLength = 50

interface Label {
  readonly text: string
  readonly whenEmpty: string
  readonly whenTooLong: string
}

/** Returns the error message for the first name or author that is empty or too long, or undefined if all are valid. */
export function submissionError(...labels: readonly Label[]): string | undefined {
  for (const { text, whenEmpty, whenTooLong } of labels) {
    if (text === '') return whenEmpty
    if (text.length > maxLength) return whenTooLong
  }
  return undefined
}

export const authorField = (text: string): Label => ({
  text,
  whenEmpty: S.inputAuthor,
  whenTooLong: S.authorTooLong,
})

/**
 * Returns whether the user is signed in. If not, offers to sign in, since only users with an account can submit themes and
 * templates.
 */
export function requireSignIn(container: ProviderContainer): boolean {
  if (DiaryUser.hasLogin(container.read(diaryUserStateProvider))) return true
  void NavigationHelper.showWarn({
    title: S.loginFirst,
    confirm: S.login,
    onConfirm: () => void NavigationHelper.goLoginOrRegister(),
  })
  return false
}
