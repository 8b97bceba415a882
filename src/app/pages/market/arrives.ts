import { ToastHelper } from '#app/layers/toast_helper.ts'
import { errorWords } from '#common/errors/error_words.ts'
import type { AppResponse } from '#common/records/account/app_response.ts'

/** Answers whether a market's server has taken what it was told, and says why when not. */
export async function arrives(
  sending: Promise<AppResponse>,
  failed = (why: string) => why,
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
