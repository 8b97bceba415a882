import { drawLogBox } from './draw_log_box.ts'

type Level = 'WARNING' | 'SEVERE'

/** Prints a complete log entry. The core and the page have one each. */
type LogPrinter = (level: Level, text: string) => void

let printer: LogPrinter | undefined

export const LogHelper = {
  /** Sets how log entries are printed. Before this call, nothing is printed. */
  setupLogger(print: LogPrinter): void {
    printer = print
  },
}

/** The log of one part of the app. What users wrote, tokens, passwords and stored values must not be logged. */
export class Logger {
  readonly name: string

  constructor(name: string) {
    this.name = name
  }

  warning = this.#at('WARNING')
  severe = this.#at('SEVERE')

  #at(level: Level): (message: string, error?: unknown) => void {
    return (message, error) => {
      if (!printer) return
      const text = `${level} ${this.name}: ${message}`
      const entry = drawLogBox(error === undefined ? text : `${text}\n${describe(error)}`)
      printer(level, entry.trimEnd())
    }
  }
}

/** An error's stack begins with its name and message. */
function describe(error: unknown): string {
  return error instanceof Error && error.stack ? error.stack : String(error)
}
