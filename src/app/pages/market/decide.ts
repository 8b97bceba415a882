import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { arrives } from '#app/state/account/arrives.ts'
import type { AppResponse } from '#common/records/account/app_response.ts'

/** Asks before something that others will see, and answers whether the server has done it. */
export async function decide(question: string, tell: () => Promise<AppResponse>): Promise<boolean> {
  return (await NavigationHelper.showWarn({ title: question })) === true && arrives(tell())
}
