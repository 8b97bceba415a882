import { appendFileSync, renameSync, statSync } from 'node:fs'
import { Logger } from '#common/logging/logger.ts'
import { now } from '#common/time/clock.ts'
import { formatLocalTimestamp } from '#common/time/wall_clock.ts'
import type { ReportedError } from './errors_api.ts'

const maxFileSize = 256 * 1024

/** Records errors and visited screens in a text file, which the owner of the device can read. It isn't sent to anybody. */
export class UsageLog {
  readonly #file: string
  readonly #logger = new Logger('UsageLog')
  #started = false

  constructor(file: string) {
    this.#file = file
  }

  /** Starts recording after two seconds. Errors and screens before that aren't recorded. */
  init(): void {
    setTimeout(() => {
      this.#started = true
    }, 2000).unref()
  }

  report(error: unknown, stack: string, fatal: boolean): void {
    this.#write(fatal ? 'fatal' : 'error', `${error} | ${stack}`)
  }

  reportFatalError({ exception, stack }: ReportedError): void {
    if (!this.#started || /invalid image data|bad state/i.test(exception)) return
    this.#logger.severe(`${exception}\n${stack}`)
    this.report(exception, stack, true)
  }

  setUserId(id: string): void {
    this.#write('user', id)
  }

  setCurrentScreen(text: string): void {
    this.#write('screen', text)
  }

  #write(kind: string, text: string): void {
    if (!this.#started) return
    const time = formatLocalTimestamp(now()).slice(0, 19)
    try {
      const size = statSync(this.#file, { throwIfNoEntry: false })?.size ?? 0
      if (size > maxFileSize) renameSync(this.#file, `${this.#file}.old`)
      appendFileSync(this.#file, `${time} ${kind}: ${text.replace(/\s*\n\s*/g, ' | ')}\n`)
    } catch (error) {
      this.#logger.warning('The usage log could not be written', error)
    }
  }
}
