import { newScreenshotName } from '#app/device/app_picture_names.ts'
import { saveToAlbum } from '#app/device/save_to_device.ts'
import { shareFile } from '#app/device/share_file.ts'
import { ToastHelper } from '#app/layers/toast_helper.ts'
import { type LoadingCoverContent, withLoadingCover } from '#app/layers/with_loading_cover.ts'
import { FontHelper } from '#app/theme/user_fonts/font_helper.ts'
import { localizedErrorText } from '#common/errors/localized_error_text.ts'
import { Logger } from '#common/logging/logger.ts'
import { S } from '#common/texts/s.ts'
import { captureElement } from './capture_element.ts'
import { untilImagesLoaded } from './until_images_loaded.ts'

const logger = new Logger('DiaryHelper')
/** Time in ms after which the loading cover shows the progress and a button to cancel. Most pictures are ready by then. */
const progressDelay = 1500

/** Turns a part of the page into a picture, to share it or to save it on the device. */
export const DiaryHelper = {
  /** See `captureElement` for `onProgress`. */
  async saveImageToTempFile(view: HTMLElement, onProgress?: (share: number) => void): Promise<File> {
    await untilImagesLoaded(view)
    const picture = await captureElement(
      view,
      await FontHelper.addresses(),
      Math.max(3, window.devicePixelRatio),
      onProgress,
    )
    return new File([picture], newScreenshotName(), { type: 'image/png' })
  },

  async shareImage(view: HTMLElement): Promise<void> {
    try {
      const picture = await withLoadingCover('', (update) => captureUnlessCancelled(view, update))
      if (picture) await shareFile(picture)
    } catch (error) {
      reportFailure(error)
    }
  },

  async saveImageToLocal(view: HTMLElement): Promise<void> {
    try {
      const path = await withLoadingCover('', async (update) => {
        const picture = await captureUnlessCancelled(view, update)
        return picture && saveToAlbum(picture)
      })
      if (path !== undefined) ToastHelper.showToast(S.saveSuccess)
    } catch (error) {
      reportFailure(error)
    }
  },
}

/** Captures a part of the page and shows the progress on the loading cover. Resolves with undefined if the user cancels. */
async function captureUnlessCancelled(
  view: HTMLElement,
  updateCover: (next: LoadingCoverContent) => void,
): Promise<File | undefined> {
  const start = performance.now()
  const abortController = new AbortController()
  const { signal } = abortController
  try {
    const picture = await DiaryHelper.saveImageToTempFile(view, (share) => {
      signal.throwIfAborted()
      if (performance.now() - start < progressDelay) return
      updateCover({ text: S.processing, share, onCancel: () => abortController.abort() })
    })
    signal.throwIfAborted()
    return picture
  } catch (error) {
    if (signal.aborted) return undefined
    throw error
  } finally {
    updateCover({ text: '' }) // The upload that follows can't be cancelled.
  }
}

function reportFailure(error: unknown): void {
  logger.warning('shareImage error - ', error)
  ToastHelper.showToast(S.shareImageFailed(localizedErrorText(error)))
}
