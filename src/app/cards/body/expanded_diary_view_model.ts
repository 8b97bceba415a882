import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'

/** The long entries that the person has unfolded. They stay so while their list is open. */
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
