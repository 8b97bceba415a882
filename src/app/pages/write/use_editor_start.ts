import { useEffect } from 'react'
import { ClipboardHelper } from '#app/device/clipboard_helper.ts'
import type { QuillControllerContainer } from '#app/editor/quill_controller_container.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/diary_config_state.ts'
import { S } from '#common/texts/s.ts'
import { sleep } from '#common/time/sleep.ts'

/** The page has come in by then. */
const arrival = 250

/** One can write as soon as the page opens. If the person wants that, it offers first what lies in the clipboard. */
export function useEditorStart(editor: QuillControllerContainer): void {
  const container = useContainer()
  useEffect(() => {
    // At once: some phones show their keyboard only while they still know of the tap that opened the page.
    editor.requestFocus()
    if (!container.read(diaryConfigStateProvider).readClipboard) return
    let isOpen = true
    const offerClipboard = async () => {
      const text = await ClipboardHelper.readContent()
      await sleep(arrival)
      if (text === '' || !isOpen) return
      const wantsIt = await NavigationHelper.showWarn({ title: S.tip, content: S.clipboardTip })
      if (wantsIt && isOpen) editor.insertEnd(text)
      await ClipboardHelper.clearClipboard().catch(() => {})
      if (isOpen) editor.requestFocus()
    }
    void offerClipboard()
    return () => {
      isOpen = false
    }
  }, [container, editor])
}
