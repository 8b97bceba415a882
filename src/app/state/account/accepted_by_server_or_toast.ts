import { ToastHelper } from '#app/layers/toast_helper.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import type { AppResponse } from '#common/records/account/app_response.ts'

/** Returns whether a server has accepted a request. If not, a toast says why. */
export async function acceptedByServerOrToast(
  response: Promise<Pick<AppResponse, 'code' | 'msg'>>,
  formatError = (why: string) => why,
): Promise<boolean> {
  try {
    const { code, msg } = await response
    if (code !== 200) ToastHelper.showToast(formatError(msg))
    return code === 200
  } catch (error) {
    ToastHelper.showToast(formatError(localizedErrorText(error)))
    return false
  }
}
