import { useEffect } from 'react'
import { ClipboardHelper } from '#app/device/clipboard_helper.ts'
import type { QuillControllerContainer } from '#app/editor/editor_with_body.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { useContainer } from '#app/providers/provider_scope.tsx'
import { diaryConfigStateProvider } from '#app/state/preferences/general_preferences.ts'
import { S } from '#common/texts/s.ts'
import { sleep } from '#common/time/sleep.ts'

/** Time in ms after which the opening animation of the editor's page has ended. */
const openingTime = 250

/**
 * Focuses the editor when its page opens. Also offers to insert the text from the clipboard, if the user has turned that on.
 */
export function useFocusAndClipboardOffer(editor: QuillControllerContainer): void {
  const container = useContainer()
  useEffect(() => {
    // The editor must get the focus at once: some phones show the keyboard only in direct response to the tap that opened the
    // page.
    editor.requestFocus()
    if (!container.read(diaryConfigStateProvider).readClipboard) return
    let isOpen = true
    const offerClipboard = async () => {
      const text = await ClipboardHelper.readContent()
      await sleep(openingTime)
      if (text === '' || !isOpen) return
      const isWanted = await NavigationHelper.showWarn({ title: S.tip, content: S.clipboardTip })
      if (isWanted && isOpen) editor.insertEnd(text)
      await ClipboardHelper.clearClipboard().catch(() => {})
      if (isOpen) editor.requestFocus()
    }
    void offerClipboard()
    return () => {
      isOpen = false
    }
  }, [container, editor])
}
