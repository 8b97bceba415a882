import { ToastHelper } from '#app/layers/toast_helper.ts'
import { NavigationHelper } from '#app/navigation/navigation_helper.ts'
import { StringExt } from '#common/text/string_ext.ts'
import { S } from '#common/texts/s.ts'
import { saveToAlbum } from './save_to_device.ts'

/** Opens the share sheet. Where the browser has none, the file goes into the album and a toast says so. */
export async function shareFile(file: File): Promise<void> {
  const data = { files: [file] }
  if (await opensShareSheet(data)) return
  if (navigator.canShare?.(data)) {
    // It took so long to make that the touch which asked for it no longer counts. Another one does.
    const goesOn = await NavigationHelper.showWarn({ title: S.readyToShare, confirm: S.share })
    if (!goesOn || (await opensShareSheet(data))) return
  }
  const path = await saveToAlbum(file)
  ToastHelper.showToast(S.savedToPath(StringExt.joinChar(path)))
}

/** False when there is none, or when it can't be opened now. */
export async function opensShareSheet(data: ShareData): Promise<boolean> {
  if (!navigator.canShare?.(data)) return false
  try {
    await navigator.share(data)
    return true
  } catch (error) {
    const { name } = error as DOMException
    if (name === 'AbortError') return true // The person closed it.
    if (name === 'NotAllowedError') return false // The browser opens it only soon after a touch.
    throw error
  }
}
