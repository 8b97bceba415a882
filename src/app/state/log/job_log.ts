import { core, onCoreEvent } from '#app/bridge/core.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { family, notifierProvider } from '#app/providers/provider.ts'
import { coreQuery } from '#app/state/core_query.ts'
import type { LoggedJobKind } from '#common/logging/logged_job_kind.ts'

interface JobLogText {
  readonly text: string
  /** The latest line of the log. Empty if there is none. */
  readonly newest: string
  /** Whether new lines were written while the log was open. */
  readonly hasNewLines: boolean
}

const events = { import: 'importLogged', sync: 'syncLogged' } as const

/** The log of the latest import or sync. It grows while the job runs. */
class JobLog extends Notifier<JobLogText> {
  readonly #kind: LoggedJobKind

  constructor(kind: LoggedJobKind) {
    super()
    this.#kind = kind
  }

  build(): JobLogText {
    this.ref.onDispose(
      onCoreEvent(events[this.#kind], ({ start, text, newest }) => {
        const before = this.state.text.slice(0, start)
        // The beginning of the log was written before the page opened it, so the whole log must be loaded.
        if (before.length < start) void this.#load()
        else this.state = { text: before + text, newest, hasNewLines: true }
      }),
    )
    void this.#load()
    return { text: '', newest: '', hasNewLines: false }
  }

  async #load(): Promise<void> {
    const { text, newest } = await core[this.#kind].log()
    this.state = { ...this.state, text, newest }
  }
}

export const jobLogProvider = family((kind: LoggedJobKind) =>
  notifierProvider('jobLogProvider', () => new JobLog(kind), { autoDispose: true }),
)

/** Log files of the last imports or syncs, newest first. */
export const jobLogFilesProvider = family((kind: LoggedJobKind) =>
  coreQuery('jobLogFilesProvider', [], () => core[kind].history()),
)
