import { ToastHelper } from '#app/layers/toast_helper.ts'
import { S } from '#common/texts/s.ts'

export const ClipboardHelper = {
  /** The clipboard's text, or nothing: also when the person doesn't let the diary read it. */
  async readContent(): Promise<string> {
    try {
      const text = await navigator.clipboard.readText()
      // Some programs leave this word there when they mean nothing.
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
