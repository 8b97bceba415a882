import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { acceptedByServerOrToast } from '#app/state/account/accepted_by_server_or_toast.ts'
import type { AppResponse } from '#common/records/account/app_response.ts'

/** Asks a reviewer for confirmation, then sends the decision to the market's server. Returns whether the server accepted it. */
export async function confirmAndSendReview(
  question: string,
  send: () => Promise<AppResponse>,
): Promise<boolean> {
  return (await NavigationHelper.showWarn({ title: question })) === true && acceptedByServerOrToast(send())
}
