import { Notifier } from '#app/providers/notifier.ts'
import { notifierProvider } from '#app/providers/provider.ts'

/** Whether the text formatting buttons are visible in the editor. They are hidden at first. */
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
