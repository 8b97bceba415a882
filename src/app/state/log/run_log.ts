import { core, onCore } from '#app/bridge/core.ts'
import { Notifier } from '#app/providers/notifier.ts'
import { family, notifierProvider } from '#app/providers/provider.ts'
import { coreAnswer } from '#app/state/core_answer.ts'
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
      onCore(events[this.#kind], ({ start, text, newest }) => {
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
  coreAnswer('runLogFilesProvider', [], () => core[kind].history()),
)
