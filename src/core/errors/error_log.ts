import { appendFileSync, mkdirSync, statSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { drawLogBox } from '#common/logging/draw_log_box.ts'
import { now } from '#common/time/clock.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { ReportedError } from './errors_api.ts'
import { redactQuotedText } from './redact_quoted_text.ts'
import type { UsageLog } from './usage_log.ts'

/**
 * Errors that contain these texts are only written to the error file, not to the usage log: damaged pictures, and all errors of
 * the text editor.
 */
const ignoredErrors = ['invalid image data', 'quill']

const maxFileSize = 1024 * 1024

/** Writes every error to the error file of its day. Most errors are also written to the usage log. */
export class ErrorLog {
  readonly #dataRoot: string
  readonly #usage: UsageLog

  constructor(dataRoot: string, usage: UsageLog) {
    this.#dataRoot = dataRoot
    this.#usage = usage
  }

  get fullPath(): string {
    return join(this.#dataRoot, 'error', `${TimeHelper.formatFullYMD(TimeHelper.getUtcDate())}.txt`)
  }

  /**
   * Writes an error to the file of the day. Works synchronously, because the process may end right after the error. Never
   * throws. When the file is full, later errors are dropped, so that an endless error can't fill the disk.
   */
  log(text: string): void {
    try {
      const path = this.fullPath
      mkdirSync(dirname(path), { recursive: true })
      if ((statSync(path, { throwIfNoEntry: false })?.size ?? 0) > maxFileSize) return
      appendFileSync(path, drawLogBox(redactQuotedText(text), { time: now(), elapsed: performance.now() }))
    } catch {
      // If the error file can't be written, nothing is thrown: a second error would hide the one that is being logged.
    }
  }

  report(error: unknown, stack = '', fatal = false): void {
    const text = `report exception: ${error}\n stackTrace: ${stack}`
    this.log(text)
    if (!isIgnored(text)) this.#usage.report(redactQuotedText(String(error)), redactQuotedText(stack), fatal)
  }

  reportFatalError(details: ReportedError): void {
    const { exception, stack } = details
    const text = `reportFatalError exception: ${exception}\n stackTrace: ${stack}`
    this.log(text)
    if (!isIgnored(text)) {
      this.#usage.reportFatalError({ exception: redactQuotedText(exception), stack: redactQuotedText(stack) })
    }
  }
}

function isIgnored(text: string): boolean {
  return ignoredErrors.some((keyword) => text.includes(keyword))
}
