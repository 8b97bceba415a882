import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { StringExt } from '#common/text/wrap_anywhere.ts'
import { S } from '#common/texts/s.ts'
import { saveToAlbum } from './save_to_device.ts'

/** Opens the share sheet. If the browser has none, the file is saved to the album, and a toast says so. */
export async function shareFile(file: File): Promise<void> {
  const data = { files: [file] }
  if (await tryOpenShareSheet(data)) return
  if (navigator.canShare?.(data)) {
    // The file took so long to create that the browser no longer accepts the user's touch. A dialog asks the user to tap again.
    const isConfirmed = await NavigationHelper.showWarn({ title: S.readyToShare, confirm: S.share })
    if (!isConfirmed || (await tryOpenShareSheet(data))) return
  }
  const path = await saveToAlbum(file)
  ToastHelper.showToast(S.savedToPath(StringExt.joinChar(path)))
}

/** Opens the browser's share sheet. Returns false if there is none, or if it can't be opened now. */
export async function tryOpenShareSheet(data: ShareData): Promise<boolean> {
  if (!navigator.canShare?.(data)) return false
  try {
    await navigator.share(data)
    return true
  } catch (error) {
    const { name } = error as DOMException
    if (name === 'AbortError') return true // The user closed it.
    if (name === 'NotAllowedError') return false // The browser only opens it soon after a touch.
    throw error
  }
}
