import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { errorWords } from '#common/errors/error_words.ts'
import type { AppResponse } from '#common/records/account/app_response.ts'

/** Asks before something that others will see, and answers whether the server has done it. */
export async function decide(question: string, tell: () => Promise<AppResponse>): Promise<boolean> {
  if (!(await NavigationHelper.showWarn({ title: question }))) return false
  try {
    const { code, msg } = await tell()
    if (code !== 200) ToastHelper.showToast(msg)
    return code === 200
  } catch (error) {
    ToastHelper.showToast(errorWords(error))
    return false
  }
}
