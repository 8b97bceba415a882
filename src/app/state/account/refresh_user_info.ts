import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { reasonOf } from '#common/errors/error_reason.ts'
import { S } from '#common/texts/s.ts'

/**
 * The person hears that they are signed in no more, as after a new password on another device, before they hand
 * anything in.
 */
export async function refreshUserInfo(): Promise<void> {
  await core.vomoNetwork.getCurUserInfo().catch((error) => {
    if (reasonOf(error) === 'errorSignedOut') ToastHelper.showToast(S.loginExpired)
  })
}
