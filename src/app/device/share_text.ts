import { ToastHelper } from '#app/layers/toast_helper.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import { ClipboardHelper } from './clipboard_helper.ts'
import { tryOpenShareSheet } from './share_file.ts'

/** Copies a text to the clipboard, and opens the share sheet for it if the browser has one. */
export async function shareText(text: string): Promise<void> {
  try {
    await ClipboardHelper.copy(text)
    await tryOpenShareSheet({ text })
  } catch (error) {
    ToastHelper.showToast(localizedErrorText(error))
  }
}
