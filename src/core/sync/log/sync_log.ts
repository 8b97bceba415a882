import { createWriteStream, type WriteStream } from 'node:fs'
import type { SyncLogPiece } from '#core/sync/sync_api.ts'
import { redactSecrets } from './redact_secrets.ts'

/** Minimum time in ms between two updates of the log on the page, so that many lines don't flood the connection. */
const minUpdateInterval = 100

/**
 * Log of the current sync. All lines go into the sync's log file. The user sees the short log, without the thousands of lines
 * about single files and without the details of errors.
 */
export class SyncLog {
  readonly #sendUpdate: (update: SyncLogPiece) => void
  #file: WriteStream | undefined
  #unwritten = ''
  #short = ''
  #newest = ''
  /** Length of the part of the short log that was sent to the page. */
  #sentLength = 0
  #updateTimer: NodeJS.Timeout | undefined

  constructor(sendUpdate: (update: SyncLogPiece) => void) {
    this.#sendUpdate = sendUpdate
  }

  /** Writes a line into the log file and into the short log, which the user sees. */
  write = this.#writer('', true)
  /** Writes a line into the log file, but not into the short log that the user sees. */
  writeDetail = this.#writer('', false)
  writeBackup = this.#writer('📤 ', true)
  writeBackupMedia = this.#writer('📤 🎬 ', false)
  writeRestore = this.#writer('📥 ', true)
  writeRestoreMedia = this.#writer('📥 🎬 ', false)
  writeProgress = this.#writer('📊 ', false)
  writeError = this.#writer('❌ ', false)

  /** The short log of the current sync from its first line on. */
  get shortLog(): SyncLogPiece {
    return { start: 0, text: this.#short, newest: this.#newest }
  }

  /** Starts a new log with its own file. Ignores write errors: the sync may work even if the disk can't store the log. */
  open(path: string): void {
    this.#file = createWriteStream(path, { flags: 'a', mode: 0o600 }).on('error', () => {})
    this.#short = ''
    this.#newest = ''
    this.#sentLength = 0
    this.#scheduleUpdate()
  }

  /** Ends the log. Resolves when the log file is written. */
  async close(): Promise<void> {
    this.#flush()
    const file = this.#file
    this.#file = undefined
    if (!file || file.destroyed) return
    await new Promise<void>((resolve) => file.once('close', resolve).end())
  }

  #writer(prefix: string, isShort: boolean): (text: string) => void {
    return (text) => {
      const line = prefix + redactSecrets(text)
      // Log lines that follow each other immediately are written to the disk together, because an import may have 50,000 of
      // them.
      if (this.#unwritten === '') queueMicrotask(() => this.#flush())
      this.#unwritten += `${line}\n`
      if (isShort) this.#short += `${line}\n`
      if (line.trim()) this.#newest = line
      this.#scheduleUpdate()
    }
  }

  #flush(): void {
    if (this.#unwritten !== '') this.#file?.write(this.#unwritten)
    this.#unwritten = ''
  }

  #scheduleUpdate(): void {
    this.#updateTimer ??= setTimeout(() => {
      this.#updateTimer = undefined
      this.#sendUpdate({
        start: this.#sentLength,
        text: this.#short.slice(this.#sentLength),
        newest: this.#newest,
      })
      this.#sentLength = this.#short.length
    }, minUpdateInterval).unref()
  }
}
