import { core } from '#app/bridge/core.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { classifyError } from '#common/errors/error_reason.ts'
import { S } from '#common/texts/s.ts'

/**
 * Tells the user if a request has failed because their session has expired, for example after a password change on another
 * device. They should know it before they try to publish something.
 */
export function warnIfSignedOut(error: unknown): void {
  if (classifyError(error) === 'errorSignedOut') ToastHelper.showToast(S.loginExpired)
}

/** Asks the server whether the user is still signed in. */
export async function refreshUserInfo(): Promise<void> {
  await core.vomoNetwork.getCurUserInfo().catch(warnIfSignedOut)
}
