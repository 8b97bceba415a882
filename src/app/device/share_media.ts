import { core } from '#app/bridge/core.ts'
import { mediaUrls } from '#app/bridge/media_urls.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { AppException } from '#common/errors/error_with_reason.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import { fileNameOf } from '#common/files/file_name_of.ts'
import { isWebLink } from '#common/files/is_web_link.ts'
import { StringExt } from '#common/text/wrap_anywhere.ts'
import { S } from '#common/texts/s.ts'
import { ClipboardHelper } from './clipboard_helper.ts'
import { copyToAndroidDownloads } from './copy_to_android_downloads.ts'
import { shareFile } from './share_file.ts'

/**
 * Opens the share sheet for a file of the diary or for a link. If the browser can't share it, a file is saved to the phone's
 * downloads or to the album, and a link is copied to the clipboard.
 */
export async function shareMedia(path: string, name = fileNameOf(path)): Promise<void> {
  try {
    if (isWebLink(path)) return await shareLink(path)
    const isShareable = navigator.canShare?.({ files: [new File([''], name)] })
    if (isShareable) await shareFile(await withLoadingCover('', () => fetchFile(path, name)))
    else if (!copyToAndroidDownloads(mediaUrls.url(path), name)) await saveToAlbumInstead(path)
  } catch (error) {
    ToastHelper.showToast(S.shareFailed(localizedErrorText(error)))
  }
}

async function shareLink(link: string): Promise<void> {
  if (!navigator.canShare?.({ url: link })) return ClipboardHelper.copy(link)
  await navigator.share({ url: link }).catch(() => {})
}

async function fetchFile(path: string, name: string): Promise<File> {
  const answer = await fetch(mediaUrls.url(path))
  if (!answer.ok) throw missingFileError()
  const blob = await answer.blob()
  return new File([blob], name, { type: blob.type })
}

async function saveToAlbumInstead(path: string): Promise<void> {
  const [saved] = (await core.files.saveToAlbum([path])).saved
  if (saved === undefined) throw missingFileError()
  ToastHelper.showToast(S.savedToPath(StringExt.joinChar(saved)))
}

const missingFileError = () => new AppException('Nothing to share', 'errorFileMissing')
