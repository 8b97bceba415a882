import { BugHelper } from '#app/bridge/bug_helper.ts'
import { errorText } from '#common/errors/error_text.ts'
import { S } from '#common/texts/s.ts'
import { ToastHelper } from './toast_helper.ts'

/** Writes something for the person, who is told when it can't be done. Answers whether it was done. */
export const saveOrToast = (write: () => Promise<unknown>) => told(write, S.saveFailed)

/** The same for what is to go. */
export const deleteOrToast = (remove: () => Promise<unknown>) =>
  told(remove, (why) => `${S.deleteFailed}: ${why}`)

/** The same for what the person asks to have here. */
export const loadOrToast = (load: () => Promise<unknown>) => told(load, S.loadFailedWithError)

/** The same for what goes to another device or place. */
export const syncOrToast = (sync: () => Promise<unknown>) => told(sync, S.syncFailedBecause)

async function told(write: () => Promise<unknown>, words: (why: string) => string): Promise<boolean> {
  try {
    await write()
    return true
  } catch (error) {
    BugHelper.report(error)
    ToastHelper.showToast(words(errorText(error)))
    return false
  }
}
