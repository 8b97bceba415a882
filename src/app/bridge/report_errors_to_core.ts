import { core } from './core.ts'

/**
 * Sends errors of the page to the core, which writes them to its error file. Only name, message and stack are sent, no data.
 */
export const BugHelper = {
  report(error: unknown, fatal = false): void {
    core.errors.report(describe(error), fatal).catch(() => {})
  },

  /** Reports an error that made React fail to draw the page. */
  reportFatalError(error: unknown): void {
    core.errors.reportFatalError(describe(error)).catch(() => {})
  },
}

function describe(error: unknown): { exception: string; stack: string } {
  return { exception: String(error), stack: error instanceof Error ? (error.stack ?? '') : '' }
}

/** Reports errors that no other code has caught. */
export function reportUncaughtErrors(): void {
  window.addEventListener('error', ({ error, message }) => BugHelper.report(error ?? message, true))
  window.addEventListener('unhandledrejection', ({ reason }) => BugHelper.report(reason))
}
