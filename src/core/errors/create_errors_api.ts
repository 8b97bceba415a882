import type { Locator } from '#core/locator.ts'
import { BugHelper } from './bug_helper.ts'
import type { ErrorsApi } from './errors_api.ts'
import { FirebaseHelper } from './firebase_helper.ts'

export function createErrorsApi(locator: Locator): ErrorsApi {
  const bugs = locator.get(BugHelper)
  const usage = locator.get(FirebaseHelper)
  return {
    report: ({ exception, stack }, fatal) => bugs.report(exception, stack, fatal),
    reportFatalError: (details) => bugs.reportFatalError(details),
    setCurrentScreen: (text) => usage.setCurrentScreen(text),
  }
}
