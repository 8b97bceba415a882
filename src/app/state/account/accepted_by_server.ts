import { ToastHelper } from '#app/layers/toast_helper.ts'
import { errorText } from '#common/errors/error_text.ts'
import type { AppResponse } from '#common/records/account/app_response.ts'

/** Answers whether one of the maker's servers has taken what it was told, and says why when not. */
export async function acceptedByServer(
  sending: Promise<Pick<AppResponse, 'code' | 'msg'>>,
  failed = (why: string) => why,
): Promise<boolean> {
  try {
    const { code, msg } = await sending
    if (code !== 200) ToastHelper.showToast(failed(msg))
    return code === 200
  } catch (error) {
    ToastHelper.showToast(failed(errorText(error)))
    return false
  }
}
