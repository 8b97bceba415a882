import { BugHelper } from '#app/bridge/report_errors_to_core.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import { S } from '#common/texts/s.ts'
import { ToastHelper } from './toast_helper.ts'

/** Calls `save`. If it fails, a toast message says why. Returns whether it succeeded. */
export const saveOrToast = (save: () => Promise<unknown>) => runOrToast(save, S.saveFailed)

/** Calls `remove` to delete something. If it fails, a toast message says why. Returns whether it succeeded. */
export const deleteOrToast = (remove: () => Promise<unknown>) =>
  runOrToast(remove, (why) => `${S.deleteFailed}: ${why}`)

/** Calls `load`. If it fails, a toast message says why. Returns whether it succeeded. */
export const loadOrToast = (load: () => Promise<unknown>) => runOrToast(load, S.loadFailedWithError)

/**
 * Calls `sync` to send something to another device or a server. If it fails, a toast message says why. Returns whether it
 * succeeded.
 */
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
