import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { DiaryUser } from '#common/records/account/diary_user.ts'
import { S } from '#common/texts/s.ts'

/** As the servers count them. */
const longest = 50

interface Label {
  readonly text: string
  readonly whenEmpty: string
  readonly whenTooLong: string
}

/** The first complaint about a name or an author, or nothing. */
export function submissionError(...labels: readonly Label[]): string | undefined {
  for (const { text, whenEmpty, whenTooLong } of labels) {
    if (text === '') return whenEmpty
    if (text.length > longest) return whenTooLong
  }
  return undefined
}

export const authorLabel = (text: string): Label => ({
  text,
  whenEmpty: S.inputAuthor,
  whenTooLong: S.authorTooLong,
})

/** Only who has an account can hand anything in; the others are led to one. */
export function requireSignIn(container: ProviderContainer): boolean {
  if (DiaryUser.hasLogin(container.read(diaryUserStateProvider))) return true
  void NavigationHelper.showWarn({
    title: S.loginFirst,
    confirm: S.login,
    onConfirm: () => void NavigationHelper.goLoginOrRegister(),
  })
  return false
}
