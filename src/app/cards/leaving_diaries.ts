import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'
import { sleep } from '#common/time/sleep.ts'

/** As long as the card takes to go, see `diary_cell.module.css`. */
const leaveTaking = 700

/** The entries whose cards are on their way out. */
class LeavingDiaries extends Notifier<ReadonlySet<string>> {
  build(): ReadonlySet<string> {
    return new Set()
  }

  /** Lets a card go in sight before the entry does. `remove` takes it from its lists. */
  async leave(id: string, remove: () => Promise<unknown>): Promise<void> {
    this.state = new Set([...this.state, id])
    await sleep(leaveTaking)
    try {
      await remove()
    } finally {
      this.state = new Set([...this.state].filter((other) => other !== id))
    }
  }
}

export const leavingDiariesProvider = notifierProvider('leavingDiariesProvider', () => new LeavingDiaries())
