import { drawLogBox } from './draw_log_box.ts'

type Level = 'WARNING' | 'SEVERE'

/** Function that prints a complete log entry. The core has one such function, and the page has another. */
type LogPrinter = (level: Level, text: string) => void

let printer: LogPrinter | undefined

export const LogHelper = {
  /** Sets the function that prints log entries. Before this call, log entries are dropped. */
  setupLogger(print: LogPrinter): void {
    printer = print
  },
}

/**
 * Logs warnings and errors of one part of the app. What users wrote, tokens, passwords and stored values must not be logged.
 */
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

/** Returns an error as text for the log. The stack is enough, because it begins with the error's name and message. */
function describe(error: unknown): string {
  return error instanceof Error && error.stack ? error.stack : String(error)
}
