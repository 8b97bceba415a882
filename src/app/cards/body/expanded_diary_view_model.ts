import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'

/** Ids of the long entries that the user has expanded. They stay expanded while their list is open. */
class ExpandedDiaryViewModel extends Notifier<ReadonlySet<string>> {
  build(): ReadonlySet<string> {
    return new Set()
  }

  addDiary(id: string): void {
    this.state = new Set([...this.state, id])
  }

  removeDiary(id: string): void {
    this.state = new Set([...this.state].filter((other) => other !== id))
  }
}

export const expandedDiaryViewModelProvider = notifierProvider(
  'expandedDiaryViewModelProvider',
  () => new ExpandedDiaryViewModel(),
  { autoDispose: true },
)
