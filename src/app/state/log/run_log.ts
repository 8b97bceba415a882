import { core, onCoreEvent } from '#app/bridge/core.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { family, notifierProvider } from '#app/providers/provider.ts'
import { coreQuery } from '#app/state/core_query.ts'
import type { RunLogKind } from '#common/logging/run_log_kind.ts'

interface RunLogText {
  readonly text: string
  /** The latest line; empty until there is one. */
  readonly newest: string
  /** Something has been written since somebody looks. */
  readonly isNews: boolean
}

const events = { import: 'importLogged', sync: 'syncLogged' } as const

/** The log of the latest run, also while it grows. */
class RunLog extends Notifier<RunLogText> {
  readonly #kind: RunLogKind

  constructor(kind: RunLogKind) {
    super()
    this.#kind = kind
  }

  build(): RunLogText {
    this.ref.onDispose(
      onCoreEvent(events[this.#kind], ({ start, text, newest }) => {
        const before = this.state.text.slice(0, start)
        // What came before this page was open has to be asked for.
        if (before.length < start) void this.#load()
        else this.state = { text: before + text, newest, isNews: true }
      }),
    )
    void this.#load()
    return { text: '', newest: '', isNews: false }
  }

  async #load(): Promise<void> {
    const { text, newest } = await core[this.#kind].log()
    this.state = { ...this.state, text, newest }
  }
}

export const runLogProvider = family((kind: RunLogKind) =>
  notifierProvider('runLogProvider', () => new RunLog(kind), { autoDispose: true }),
)

/** The files that the last runs have left, newest first. */
export const runLogFilesProvider = family((kind: RunLogKind) =>
  coreQuery('runLogFilesProvider', [], () => core[kind].history()),
)
