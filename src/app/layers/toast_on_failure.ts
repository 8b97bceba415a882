import { BugHelper } from '#app/bridge/bug_helper.ts'
import { errorText } from '#common/errors/error_text.ts'
import { S } from '#common/texts/s.ts'
import { ToastHelper } from './toast_helper.ts'

/** Saves something. If that fails, a toast says why. Returns whether it succeeded. */
export const saveOrToast = (save: () => Promise<unknown>) => runOrToast(save, S.saveFailed)

/** The same for deleting. */
export const deleteOrToast = (remove: () => Promise<unknown>) =>
  runOrToast(remove, (why) => `${S.deleteFailed}: ${why}`)

/** The same for loading. */
export const loadOrToast = (load: () => Promise<unknown>) => runOrToast(load, S.loadFailedWithError)

/** The same for sending something to another device or to a server. */
export const syncOrToast = (sync: () => Promise<unknown>) => runOrToast(sync, S.syncFailedBecause)

async function runOrToast(run: () => Promise<unknown>, messageOf: (why: string) => string): Promise<boolean> {
  try {
    await run()
    return true
  } catch (error) {
    BugHelper.report(error)
    ToastHelper.showToast(messageOf(errorText(error)))
    return false
  }
}
