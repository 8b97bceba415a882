import { prettyEntry } from './pretty_entry.ts'

export type ConsoleLevel = 'debug' | 'info' | 'warning' | 'error' | 'fatal'

/** Writes one finished text to where this side's log is read. */
export type LogPrinter = (level: ConsoleLevel, text: string) => void

const levels = {
  FINE: { value: 500, shownAs: 'debug' },
  CONFIG: { value: 700, shownAs: 'debug' },
  INFO: { value: 800, shownAs: 'info' },
  WARNING: { value: 900, shownAs: 'warning' },
  SEVERE: { value: 1000, shownAs: 'fatal' },
  SHOUT: { value: 1200, shownAs: 'error' },
} as const satisfies Record<string, { value: number; shownAs: ConsoleLevel }>

type Level = keyof typeof levels

let printer: LogPrinter | undefined

export const LogHelper = {
  /** From here on, warnings and worse reach the printer. */
  setupLogger(print: LogPrinter): void {
    printer = print
  },
}

/** The voice of one part of the diary. What people wrote, tokens, passwords and stored values stay out of it. */
export class Logger {
  readonly name: string

  constructor(name: string) {
    this.name = name
  }

  fine = this.#at('FINE')
  config = this.#at('CONFIG')
  info = this.#at('INFO')
  warning = this.#at('WARNING')
  severe = this.#at('SEVERE')
  shout = this.#at('SHOUT')

  #at(level: Level): (message: string, error?: unknown) => void {
    return (message, error) => {
      if (!printer || levels[level].value < levels.WARNING.value) return
      const text = `${level} ${this.name}: ${message}`
      const entry = prettyEntry(error === undefined ? text : `${text}\n${describe(error)}`)
      printer(levels[level].shownAs, entry.trimEnd())
    }
  }
}

/** An error's stack begins with its name and message. */
function describe(error: unknown): string {
  return error instanceof Error && error.stack ? error.stack : String(error)
}
