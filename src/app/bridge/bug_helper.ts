import { core } from './core.ts'

/** Every error of the page ends in the core's error file. It travels as text: name, message and stack, no data. */
export const BugHelper = {
  report(error: unknown, fatal = false): void {
    core.errors.report(describe(error), fatal).catch(() => {})
  },

  /** For errors that broke the page's own drawing. */
  reportFatalError(error: unknown): void {
    core.errors.reportFatalError(describe(error)).catch(() => {})
  },
}

function describe(error: unknown): { exception: string; stack: string } {
  return { exception: String(error), stack: error instanceof Error ? (error.stack ?? '') : '' }
}

/** Whatever nobody caught is reported once, here. */
export function reportUncaughtErrors(): void {
  window.addEventListener('error', ({ error, message }) => BugHelper.report(error ?? message, true))
  window.addEventListener('unhandledrejection', ({ reason }) => BugHelper.report(reason))
}
