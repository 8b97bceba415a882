import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import type { ProviderContainer } from '#app/providers/provider_container.ts'
import { diaryUserStateProvider } from '#app/state/account/diary_user_state.ts'
import { errorWords } from '#common/errors/error_words.ts'
import type { AppResponse } from '#common/records/account/app_response.ts'
import { DiaryUserEx } from '#common/records/account/diary_user.ts'
import { S } from '#common/texts/s.ts'

/** As the servers count them. */
const longest = 50

interface Label {
  readonly text: string
  readonly whenEmpty: string
  readonly whenTooLong: string
}

/** The first complaint about a name or an author, or nothing. */
export function complaint(...labels: readonly Label[]): string | undefined {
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

/** Only who has an account can hand anything in. */
export function isSignedIn(container: ProviderContainer): boolean {
  if (DiaryUserEx.hasLogin(container.read(diaryUserStateProvider))) return true
  void NavigationHelper.showGotWarn({ content: S.loginFirst })
  return false
}

/** Answers whether the server has it, and says why when not. */
export async function arrives(
  sending: Promise<AppResponse>,
  failed: (why: string) => string,
): Promise<boolean> {
  try {
    const { code, msg } = await sending
    if (code !== 200) ToastHelper.showToast(failed(msg))
    return code === 200
  } catch (error) {
    ToastHelper.showToast(failed(errorWords(error)))
    return false
  }
}
