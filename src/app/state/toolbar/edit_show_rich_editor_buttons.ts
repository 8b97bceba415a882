import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'

/** Whether the buttons for words are in sight while one writes. Each entry begins without them. */
class EditShowRichEditorButtons extends Notifier<boolean> {
  build(): boolean {
    return false
  }

  toggle(): void {
    this.state = !this.state
  }

  hide(): void {
    this.state = false
  }
}

export const editShowRichEditorButtonsProvider = notifierProvider(
  'editShowRichEditorButtonsProvider',
  () => new EditShowRichEditorButtons(),
  { autoDispose: true },
)
