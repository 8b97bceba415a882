import { createWriteStream, type WriteStream } from 'node:fs'
import type { SyncLogPiece } from '#core/sync/sync_api.ts'
import { redactSecrets } from './redact_secrets.ts'

/** Often enough for an eye that follows, and no flood for the line to the page. */
const pauseBetweenNews = 100

/**
 * What a run has to say. Everything goes into the run's file; the person reads the short log, without the thousands of
 * lines on single files and without the details of errors.
 */
export class SyncLog {
  readonly #tell: (piece: SyncLogPiece) => void
  #file: WriteStream | undefined
  #unsaved = ''
  #short = ''
  #newest = ''
  /** How much of the short log has been told. */
  #told = 0
  #news: NodeJS.Timeout | undefined

  constructor(tell: (piece: SyncLogPiece) => void) {
    this.#tell = tell
  }

  /** A line as it stands. */
  write = this.#writer('', true)
  /** The same for the file alone. */
  writeDetail = this.#writer('', false)
  writeBackup = this.#writer('📤 ', true)
  writeBackupMedia = this.#writer('📤 🎬 ', false)
  writeRestore = this.#writer('📥 ', true)
  writeRestoreMedia = this.#writer('📥 🎬 ', false)
  writeProgress = this.#writer('📊 ', false)
  writeError = this.#writer('❌ ', false)

  /** All of the short log. */
  get piece(): SyncLogPiece {
    return { start: 0, text: this.#short, newest: this.#newest }
  }

  /** Begins anew, in a file of its own. A disk that takes no log may still have room for the diary. */
  open(path: string): void {
    this.#file = createWriteStream(path, { flags: 'a', mode: 0o600 }).on('error', () => {})
    this.#short = ''
    this.#newest = ''
    this.#told = 0
    this.#tellSoon()
  }

  /** Resolves when the file is written. */
  async close(): Promise<void> {
    this.#save()
    const file = this.#file
    this.#file = undefined
    if (!file || file.destroyed) return
    await new Promise<void>((resolve) => file.once('close', resolve).end())
  }

  #writer(mark: string, isShort: boolean): (text: string) => void {
    return (text) => {
      const line = mark + redactSecrets(text)
      // Lines that are said in one breath go to the disk in one piece: an import may have fifty thousand.
      if (this.#unsaved === '') queueMicrotask(() => this.#save())
      this.#unsaved += `${line}\n`
      if (isShort) this.#short += `${line}\n`
      if (line.trim()) this.#newest = line
      this.#tellSoon()
    }
  }

  #save(): void {
    if (this.#unsaved !== '') this.#file?.write(this.#unsaved)
    this.#unsaved = ''
  }

  #tellSoon(): void {
    this.#news ??= setTimeout(() => {
      this.#news = undefined
      this.#tell({ start: this.#told, text: this.#short.slice(this.#told), newest: this.#newest })
      this.#told = this.#short.length
    }, pauseBetweenNews).unref()
  }
}
