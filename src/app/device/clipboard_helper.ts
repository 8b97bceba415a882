import { ToastHelper } from '#app/layers/toast_helper.ts'
import { S } from '#common/texts/s.ts'

export const ClipboardHelper = {
  /** Returns the clipboard's text. It is empty if the user doesn't allow the app to read it. */
  async readContent(): Promise<string> {
    try {
      const text = await navigator.clipboard.readText()
      // Some programs put the word "null" into the clipboard when they mean an empty text.
      return text === 'null' ? '' : text
    } catch {
      return ''
    }
  },

  async copy(text: string): Promise<void> {
    const isCopied = await navigator.clipboard.writeText(text).then(
      () => true,
      () => false,
    )
    ToastHelper.showToast(isCopied ? S.copySuccess : S.copyFailed)
  },

  clearClipboard(): Promise<void> {
    return navigator.clipboard.writeText('')
  },
}
