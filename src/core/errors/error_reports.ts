import { appendFileSync, mkdirSync, statSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { prettyEntry } from '#common/logging/pretty_entry.ts'
import { now } from '#common/time/clock.ts'
import { TimeHelper } from '#common/time/time_helper.ts'
import type { ReportedError } from './errors_api.ts'
import { redactQuotedText } from './redact_quoted_text.ts'
import type { UsageRecord } from './usage_record.ts'

/** Pictures that are broken, and whatever happens inside the editor component. */
const noReportKeywords = ['invalid image data', 'quill']

const largestFile = 1024 * 1024

/** Every error ends here: in the error file of its day, and in the usage record unless it is a known nuisance. */
export class ErrorReports {
  readonly #dataRoot: string
  readonly #usage: UsageRecord

  constructor(dataRoot: string, usage: UsageRecord) {
    this.#dataRoot = dataRoot
    this.#usage = usage
  }

  get fullPath(): string {
    return join(this.#dataRoot, 'error', `${TimeHelper.formatFullYMD(TimeHelper.getUtcDate())}.txt`)
  }

  /**
   * Written at once, because the next thing to happen may be the end of this process. Never fails. Of a day's errors
   * the first count: what goes wrong without end must not fill the disk.
   */
  log(text: string): void {
    try {
      const path = this.fullPath
      mkdirSync(dirname(path), { recursive: true })
      if ((statSync(path, { throwIfNoEntry: false })?.size ?? 0) > largestFile) return
      appendFileSync(path, prettyEntry(redactQuotedText(text), { time: now(), elapsed: performance.now() }))
    } catch {
      // An error about errors would only hide the first one.
    }
  }

  report(error: unknown, stack = '', fatal = false): void {
    const text = `report exception: ${error}\n stackTrace: ${stack}`
    this.log(text)
    if (!isNuisance(text)) this.#usage.report(redactQuotedText(String(error)), redactQuotedText(stack), fatal)
  }

  reportFatalError(details: ReportedError): void {
    const { exception, stack } = details
    const text = `reportFatalError exception: ${exception}\n stackTrace: ${stack}`
    this.log(text)
    if (!isNuisance(text)) {
      this.#usage.reportFatalError({ exception: redactQuotedText(exception), stack: redactQuotedText(stack) })
    }
  }
}

function isNuisance(text: string): boolean {
  return noReportKeywords.some((keyword) => text.includes(keyword))
}
