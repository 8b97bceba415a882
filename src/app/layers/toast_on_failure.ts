import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import { S } from '#common/texts/s.ts'
import { ToastHelper } from './toast_helper.ts'

/** Saves something. If that fails, a toast says why. Returns whether it succeeded. */
export const saveOrToast = (save: () => Promise<unknown>) => runOrToast(save, S.saveFailed)

/** Deletes something. If that fails, a toast says why. Returns whether it succeeded. */
export const deleteOrToast = (remove: () => Promise<unknown>) =>
  runOrToast(remove, (why) => `${S.deleteFailed}: ${why}`)

/** Loads something. If that fails, a toast says why. Returns whether it succeeded. */
export const loadOrToast = (load: () => Promise<unknown>) => runOrToast(load, S.loadFailedWithError)

/** Sends something to another device or to a server. If that fails, a toast says why. Returns whether it succeeded. */
export const syncOrToast = (sync: () => Promise<unknown>) => runOrToast(sync, S.syncFailedBecause)

async function runOrToast(run: () => Promise<unknown>, messageOf: (why: string) => string): Promise<boolean> {
  try {
    await run()
    return true
  } catch (error) {
    BugHelper.report(error)
    ToastHelper.showToast(messageOf(localizedErrorText(error)))
    return false
  }
}
