import { BugHelper } from '#app/bridge/bug_helper.ts'
import { errorWords } from '#common/errors/error_words.ts'
import { S } from '#common/texts/s.ts'
import { ToastHelper } from './toast_helper.ts'

/** Writes something for the person, who is told when it can't be done. Answers whether it was done. */
export async function telling(write: () => Promise<unknown>): Promise<boolean> {
  try {
    await write()
    return true
  } catch (error) {
    BugHelper.report(error)
    ToastHelper.showToast(S.saveFailed(errorWords(error)))
    return false
  }
}
