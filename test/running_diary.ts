import { type ChildProcess, spawn } from 'node:child_process'
import { mkdtemp, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import Database from 'better-sqlite3'
import { skipOnboarding } from '../tools/sample/skip_onboarding.ts'
import type { NamespaceHost } from './network/namespace_network.ts'

const program = join(import.meta.dirname, '../build/core/main.js')

export interface DiaryStartOptions {
  /** Start time of the diary's clock, in ISO format. */
  readonly now?: string
  readonly home?: string
  /** The host of a virtual network on which the diary runs. Default: this computer. */
  readonly host?: NamespaceHost
  readonly env?: Readonly<Record<string, string>>
  /** Whether the diary is new, so that the user still has to agree to the privacy notice and go through the first steps. */
  readonly isNew?: boolean
}

/** The built diary, which runs as a separate process with a folder of its own. */
export class RunningDiary {
  readonly home: string
  readonly #settings: DiaryStartOptions
  #port = 0
  #address = ''
  #core: ChildProcess | undefined

  private constructor(home: string, settings: DiaryStartOptions) {
    this.home = home
    this.#settings = settings
  }

  static async start(settings: DiaryStartOptions = {}): Promise<RunningDiary> {
    const home = settings.home ?? (await mkdtemp(join(tmpdir(), 'diary-')))
    if (!settings.isNew) await skipOnboarding(home)
    const diary = new RunningDiary(home, settings)
    await diary.start()
    return diary
  }

  /** Address of the diary, with the key that gives a browser access. */
  get address(): string {
    return this.#address
  }

  get port(): number {
    return this.#port
  }

  /** Starts the core, on the same port as before. */
  async start(): Promise<void> {
    const { host } = this.#settings
    if (host) this.#port ||= await host.forwardPort()
    const [command = '', ...options] = [...(host?.entry ?? []), process.execPath, program]
    const core = spawn(command, options, {
      env: {
        ...process.env,
        DIARY_HOME: this.home,
        DIARY_OPEN: '0',
        PORT: String(this.#port),
        ...(this.#settings.now && { DIARY_NOW: this.#settings.now }),
        ...this.#settings.env,
      },
      stdio: ['ignore', 'pipe', 'pipe'],
    })
    this.#core = core
    // A test run that fails mustn't leave the core running.
    const kill = () => core.kill()
    process.once('exit', kill)
    core.once('exit', () => process.off('exit', kill))
    this.#address = await new Promise((resolve, reject) => {
      let output = ''
      const listen = (data: Buffer) => {
        output += data
        const ready = /^ready (\S+)$/m.exec(output)
        if (ready?.[1]) resolve(ready[1])
      }
      core.stdout?.on('data', listen)
      core.stderr?.on('data', listen)
      core.once('exit', (code) => reject(new Error(`The diary ended with ${code}: ${output}`)))
    })
    this.#port = Number(new URL(this.#address).port)
  }

  /** Ends the core as the system does (SIGTERM), or kills it at once (SIGKILL). */
  async stop(signal: 'SIGTERM' | 'SIGKILL' = 'SIGTERM'): Promise<void> {
    const core = this.#core
    if (!core || core.exitCode !== null || core.signalCode !== null) return
    const ended = new Promise((resolve) => core.once('exit', resolve))
    core.kill(signal)
    await ended
  }

  /** Suspends the core: it accepts connections but answers nothing until `wakeUp` or `stop`. */
  hang(): void {
    this.#core?.kill('SIGSTOP')
  }

  wakeUp(): void {
    this.#core?.kill('SIGCONT')
  }

  /** Runs an SQL query on the diary's database file and returns the rows. */
  rows<Row>(select: string, ...values: unknown[]): Row[] {
    const db = new Database(join(this.home, 'documents/db.sqlite'), { readonly: true })
    try {
      return db.prepare<unknown[], Row>(select).all(...values)
    } finally {
      db.close()
    }
  }

  async remove(): Promise<void> {
    await this.stop()
    if (!this.#settings.home) await rm(this.home, { recursive: true, force: true, maxRetries: 5 })
  }
}
