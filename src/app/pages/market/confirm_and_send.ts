import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { acceptedByServer } from '#app/state/account/accepted_by_server.ts'
import type { AppResponse } from '#common/records/account/app_response.ts'

/** Asks before something that others will see, and answers whether the server has done it. */
export async function confirmAndSend(question: string, tell: () => Promise<AppResponse>): Promise<boolean> {
  return (await NavigationHelper.showWarn({ title: question })) === true && acceptedByServer(tell())
}
